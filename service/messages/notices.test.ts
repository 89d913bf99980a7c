import { expect, test } from 'vitest'
import { settle } from '../core'
import { createDb } from '../sample/create'
import { switchTemplate, templatesOf } from './notices'
import { holdsPlace } from '../bookings/rows'

test('members are reminded once of a class, unless the brand has switched that off', () => {
  const now = new Date('2026-03-09T06:00')
  const later = (minutes: number) => new Date(now.getTime() + minutes * 60_000)
  const db = createDb(now)
  const booking = db.bookings.find((other) => other.venues_id === 1 && other.status === 0 && holdsPlace(other))
  const member = db.members.find(({ id }) => id === booking?.user_id)
  const template = templatesOf(db, 1001, 'sms').find(({ name }) => name === 'remind')
  if (!booking || !member || !template) throw new Error('the sample lacks them')
  Object.assign(member, { phone: '13900000000', area_code: '86' })
  db.bookings = [booking]
  const messages = () => db.sentMessages.filter(({ content }) => content?.includes('请准时到馆')).length
  const left = () => db.smsAllowances.find(({ appid }) => appid === 1001)?.sms_balance ?? 0

  const before = left()
  settle(db, now)
  // The rule says two hours ahead.
  booking.subscribe_time = later(180).getTime() / 1000
  for (const minutes of [59, 60, 61]) settle(db, later(minutes))
  expect([messages(), before - left()]).toEqual([1, 1])

  // An hour ahead, from now on.
  const rule = db.bookingRules.find(({ appid, name }) => appid === 1001 && name === 'general_other')
  Object.assign(rule ?? {}, { content: '{"day":7,"notice_time":60}' })
  for (const minutes of [119, 121]) settle(db, later(minutes))
  expect([messages(), before - left()]).toEqual([1, 1])

  // Six hours ahead, at once: a class in five hours, but nobody who waits, and none that has begun.
  const at = (minutes: number) => ({ subscribe_time: later(minutes).getTime() / 1000 })
  Object.assign(booking, at(420))
  db.bookings.push({ ...booking, ...at(430), queue_on: 1, queue_status: 0 }, { ...booking, ...at(122) })
  Object.assign(rule ?? {}, { content: '{"day":7,"notice_time":360}' })
  for (const minutes of [123, 124]) settle(db, later(minutes))
  expect([messages(), before - left()]).toEqual([2, 2])

  switchTemplate(db, 1001, template.id, 0)
  Object.assign(booking, at(490))
  settle(db, later(140))
  expect([messages(), before - left()]).toEqual([2, 2])
})
