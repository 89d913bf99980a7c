import { cardValue } from '@/common/cards/sums'
import { exact } from '@/common/utils/money'
import { CARD_OPERATIONS, type CardChange, type MemberCard } from '@/records/member-card'
import { dateText, dayNumber, type Db } from '../core'
import { pausesOf } from './changes'
import { holdsPlace } from '../bookings/rows'

const { refund, renew, upgrade } = CARD_OPERATIONS
const sum = (amounts: number[]) => exact(amounts.reduce((total, amount) => total + amount, 0))

/** What tells how a card was used: all that is on record, or its own part of it. */
export type CardRecords = Pick<Db, 'bookings' | 'cardChanges'>

/** Each card's own part. For many cards at once: to look through all records for each of them takes far too long. */
export function recordsByCard({ bookings, cardChanges }: CardRecords) {
  const parts = new Map<number, CardRecords>()
  function partOf(id: number) {
    const part = parts.get(id) ?? { bookings: [], cardChanges: [] }
    parts.set(id, part)
    return part
  }
  for (const booking of bookings) partOf(booking.user_membership_card_id).bookings.push(booking)
  for (const change of cardChanges) partOf(change.user_membership_card_id).cardChanges.push(change)
  return ({ id }: MemberCard) => partOf(id)
}

const changesOf = ({ cardChanges }: CardRecords, { id }: MemberCard, codes: number[]) =>
  cardChanges.filter(
    ({ user_membership_card_id, user_membership_card_status_id }) =>
      user_membership_card_id === id && codes.includes(user_membership_card_status_id),
  )
export const renewalsOf = (db: CardRecords, card: MemberCard) => changesOf(db, card, [renew.code, upgrade.code])
export const refundOf = (db: CardRecords, card: MemberCard): CardChange | undefined => changesOf(db, card, [refund.code])[0]

/** What a card has cost its holder, with renewals and upgrades. */
export const paidFor = (db: CardRecords, card: MemberCard) =>
  sum([card.actual_amount, ...renewalsOf(db, card).map(({ poundage }) => poundage)])

/**
 * How much of the money paid for a card is used up, and how much is still on it. A renewal or an upgrade counts from where it
 * was made: what was used up before stays so.
 */
export function valueOf(db: CardRecords, card: MemberCard, now: Date) {
  const paid = paidFor(db, card)
  const repaid = refundOf(db, card)
  if (repaid) return { consume: Math.max(0, exact(paid - repaid.refund)), balance: 0 }

  const last = renewalsOf(db, card).at(-1)
  const before = last?.consume ?? 0
  const share = card.card_type ? usesOf(db, card, last?.create_time) : daysOf(db, card, last?.create_time.slice(0, 10), now)
  const { consume, balance } = cardValue(exact(paid - before), share)
  return { consume: exact(before + consume), balance }
}

function usesOf(db: CardRecords, card: MemberCard, since = '') {
  const booked = db.bookings.filter(
    (booking) => booking.user_membership_card_id === card.id && holdsPlace(booking) && booking.create_time > since,
  )
  return { used: sum(booked.map(({ limit }) => limit)), left: card.limit }
}

const daysTaken = (first: string, day: string) => dayNumber(day) - dayNumber(first)

/** Days on leave, or of a stop that puts off the expiry, use nothing up. */
function daysOf(db: CardRecords, card: MemberCard, since: string | undefined, now: Date) {
  if (!card.valid_time || !card.start_time) return { used: 0, left: 1 }
  const first = since ?? card.start_time
  const pauses = pausesOf(db, card).filter(({ start_time }) => start_time >= first)
  const past = pauses.map(({ start_time, ask_day }) => Math.min(ask_day, Math.max(0, daysTaken(start_time, dateText(now)))))
  const used = daysTaken(first, dateText(now)) - sum(past)
  return { used, left: daysTaken(first, card.valid_time) - sum(pauses.map(({ ask_day }) => ask_day)) - used }
}
