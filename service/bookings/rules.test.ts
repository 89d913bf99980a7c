import { expect, test } from 'vitest'
import type { Context } from '../core'
import { createDb } from '../sample/create'
import { signIn } from './bookings'
import { agenda } from './calls/agenda.rules'
import { holdsPlace } from './rows'

const now = new Date('2026-03-09T06:00')

test.each([
  ['to the timetable: bookings in free time are cancelled', 1001, 1],
  ['to free time: the timetable is cleared, its bookings cancelled', 1002, 2],
] as const)('private classes move %s', (_, appid, mode) => {
  const db = createDb(now)
  const brand = db.brands.find(({ id }) => id === appid)
  const [staff] = db.staff
  const venues = db.venues.filter((venue) => venue.appid === appid).map(({ id }) => id)
  const coming = () =>
    db.bookings.filter(
      (booking) =>
        booking.type === 1 &&
        venues.includes(booking.venues_id) &&
        holdsPlace(booking) &&
        booking.subscribe_time * 1000 > now.getTime(),
    )
  const uses = () => db.memberCards.reduce((sum, { card_type, limit }) => sum + (card_type ? limit : 0), 0)
  const charges = coming().reduce((sum, { card_type, limit }) => sum + (card_type ? limit : 0), 0)
  const before = uses()
  const [early] = coming()
  if (early) signIn(db, early, { channel: 'STORE', name: '', staff: 1 }, now)
  expect(charges).toBeGreaterThan(0)

  const context = { db, now, brand, staff, demand() {}, reply: (_msg: string, data: unknown) => data } as unknown as Context
  const save = (...list: object[]) => agenda.Put_course_subscribe_setting?.({ list }, context)
  const rule = { name: 'private_subscribe', content: JSON.stringify({ type: mode }) }
  expect(() => save(rule, { name: 'unknown', content: '{}' })).toThrow('没有这项预约设置')
  expect(coming()).not.toEqual([])
  void save(rule)
  expect(coming()).toEqual([])
  expect(uses()).toBe(before + charges)
})
