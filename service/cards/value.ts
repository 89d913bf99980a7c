import { daysTaken } from '@/common/cards/leave'
import { cardValue } from '@/common/cards/sums'
import { exact } from '@/common/utils/money'
import { CARD_OPERATIONS, type CardChange, type MemberCard } from '@/records/member-card'
import { dateText, type Db } from '../core'
import { pausesOf } from './changes'
import { holdsPlace } from '../bookings/rows'

const { refund, renew, upgrade } = CARD_OPERATIONS
const sum = (amounts: number[]) => exact(amounts.reduce((total, amount) => total + amount, 0))

/**
 * How much of the money paid for a card is used up, and how much is still on it. A renewal or an upgrade counts from where it
 * was made: what was used up before stays so.
 */
export function valueOf(db: Db, card: MemberCard, now: Date) {
  const changes = db.cardChanges.filter(({ user_membership_card_id }) => user_membership_card_id === card.id)
  const kindOf = ({ user_membership_card_status_id }: CardChange) => user_membership_card_status_id
  const renewals = changes.filter((change) => kindOf(change) === renew.code || kindOf(change) === upgrade.code)
  const paid = sum([card.actual_amount, ...renewals.map(({ poundage }) => poundage)])
  const repaid = changes.find((change) => kindOf(change) === refund.code)
  if (repaid) return { consume: Math.max(0, exact(paid - repaid.refund)), balance: 0 }

  const last = renewals.at(-1)
  const before = last?.consume ?? 0
  const share = card.card_type ? usesOf(db, card, last?.create_time) : daysOf(db, card, last?.create_time.slice(0, 10), now)
  const { consume, balance } = cardValue(exact(paid - before), share)
  return { consume: exact(before + consume), balance }
}

function usesOf(db: Db, card: MemberCard, since = '') {
  const booked = db.bookings.filter(
    (booking) => booking.user_membership_card_id === card.id && holdsPlace(booking) && booking.create_time > since,
  )
  return { used: sum(booked.map(({ limit }) => limit)), left: card.limit }
}

/** Days on leave, or of a stop that puts off the expiry, use nothing up. */
function daysOf(db: Db, card: MemberCard, since: string | undefined, now: Date) {
  if (!card.valid_time || !card.start_time) return { used: 0, left: 1 }
  const first = since ?? card.start_time
  const pauses = pausesOf(db, card).filter(({ start_time }) => start_time >= first)
  const past = pauses.map(({ start_time, ask_day }) => Math.min(ask_day, Math.max(0, daysTaken(start_time, dateText(now)))))
  const used = daysTaken(first, dateText(now)) - sum(past)
  return { used, left: daysTaken(first, card.valid_time) - sum(pauses.map(({ ask_day }) => ask_day)) - used }
}
