import { expect, test } from 'vitest'
import { settle } from '../core'
import { createDb } from '../sample/create'
import { cancelClosure, closeVenues } from './closures'

/** Days that a card is longer after a closure from 10 March on, and after its cancellation. */
test.each([
  ['one day gives none', '2026-03-10 23:59', undefined, 0, 0],
  ['a part of a day counts as one', '2026-03-12 08:00', undefined, 3, 3],
  ['all are taken back before it begins', '2026-03-12 23:59', '2026-03-09T18:00', 3, 0],
  ['those that have passed stay', '2026-03-14 23:59', '2026-03-11T12:00', 5, 2],
  ['what has lasted a day at most gives none', '2026-03-14 23:59', '2026-03-10T12:00', 5, 0],
])('%s', (_, end, cancelled, given, left) => {
  const desk = (time: string) => ({ db, now: new Date(time), staff: { id: 1 } })
  const db = createDb(new Date('2026-03-09T10:00'))
  const venue = db.venues.find(({ id }) => id === 1)
  const card = db.memberCards.find(({ venues_id, status_id }) => venues_id === 1 && status_id === 2)
  if (!venue || !card) throw new Error('the sample lacks them')
  Object.assign(card, { valid_time: '2026-05-01' })
  const form = { start_time: '2026-03-10 00:00:00', end_time: `${end}:00`, is_delay: 1 as const, notice: '' }
  const close = () => closeVenues(desk('2026-03-09T10:00'), [venue], form)

  db.holidays = []
  close()
  expect(close).toThrow('已设置放假')
  expect(card.valid_time).toBe(`2026-05-0${1 + given}`)
  const [closure] = db.holidays
  if (closure && cancelled) {
    settle(db, new Date(cancelled))
    cancelClosure(desk(cancelled), closure)
    expect(() => cancelClosure(desk(cancelled), closure)).toThrow('已取消')
  }
  expect(card.valid_time).toBe(`2026-05-0${1 + left}`)
})
