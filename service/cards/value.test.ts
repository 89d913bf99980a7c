import { expect, test } from 'vitest'
import { BookingStatus } from '@/records/booking'
import { CardOpenMode } from '@/records/member-card'
import { dayNumber, timeText, toSeconds } from '../core'
import { createDb } from '../sample/create'
import { consumptionsOf } from './consumption'
import { issueCard, renewCard, startLeave } from './operations'
import { valueOf } from './value'

/** A card that is sold on 2 March, and what is done with it. */
function sell(name: string, actual_amount: number) {
  const day = (date: number, hour = 9) => new Date(2026, 2, date, hour)
  const db = createDb(day(2))
  const type = db.cardTypes.find((other) => other.name === name)
  const [holder] = db.members
  const [sample] = db.bookings
  if (!type || !holder || !sample) throw new Error('the sample lacks them')
  const contextOn = (date: number) => ({ db, now: day(date), staff: { id: 1 } })
  const sale = {
    venues_id: 1,
    type: CardOpenMode.atOnce,
    specific_time: 0,
    gift: 0,
    recommend: '',
    remark: '',
    payment_method_id: 2,
  } as const
  const card = issueCard(contextOn(2), holder, type, { ...sale, number: 'X1', limit: type.limit, actual_amount }, '2026-04-01')
  return {
    card,
    type,
    contextOn,
    book(count: number, date: number) {
      const own = {
        user_membership_card_id: card.id,
        card_type: card.card_type,
        limit: 1,
        status: BookingStatus.booked,
        queue_on: 0,
      } as const
      const booking = { ...sample, ...own, queue_success_time: 0, create_time: timeText(day(date, 10)) }
      for (let place = 0; place < count; place++) db.bookings.push({ ...booking })
      card.limit -= count
    },
    cancelLast(date: number) {
      Object.assign(db.bookings.at(-1) ?? {}, { status: BookingStatus.cancelled, cancel_time: toSeconds(day(date).getTime()) })
      card.limit += 1
    },
    value: (date: number) => Object.values(valueOf(db, card, day(date, 12))),
    /** The sums that were used up by a date, each with the share of it that was used up by the end of each of the `days`. */
    parts: (date: number, ...days: number[]) =>
      consumptionsOf(db, card, day(date, 12)).map(({ kind, amount, shareUsedBy }) => [
        kind,
        amount,
        ...days.map((end) => shareUsedBy(dayNumber(`2026-03-0${end}`))),
      ]),
  }
}

test('what was used up before a renewal keeps its price, also when it comes back later', () => {
  const { card, type, contextOn, book, cancelLast, value, parts } = sell('十次卡', 1000)
  expect(value(2)).toEqual([0, 1000])
  book(2, 3)
  book(3, 4)
  expect(value(4)).toEqual([500, 500])
  const renewal = { type, valid_time: '2026-06-01', limit: 9, gift: 0, remaining: 5, poundage: 300, payment_method_id: 2 }
  renewCard(contextOn(5), card, 'renew', renewal)
  expect(value(5)).toEqual([500, 800])
  cancelLast(6)
  expect(value(6)).toEqual([400, 900])
  book(2, 7)
  expect(value(7)).toEqual([580, 720])
  expect(parts(7, 3, 4, 7)).toEqual([
    ['subscribe', 400, 0.5, 1, 1],
    ['subscribe', 180, 0, 0, 1],
  ])
})

test('a period card is used up day by day, but for those on leave', () => {
  const { card, contextOn, value, parts } = sell('滨江月卡', 900)
  expect(value(5)).toEqual([90, 810])
  startLeave(contextOn(5), card, '2026-03-05', '2026-03-07')
  expect(value(7)).toEqual([90, 810])
  expect(value(9)).toEqual([120, 780])
  expect(parts(9, 2, 4, 7, 8)).toEqual([['time', 120, 0.25, 0.75, 0.75, 1]])
})
