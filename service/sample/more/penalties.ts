import type { Penalty } from '@/records/penalty'
import type { Db, Sample } from '../../db'
import { cancelPenalty, impose } from '../../penalties'
import { endOf } from '../../rows'
import { dayAt, seconds } from '../dates'

declare module '../../db' {
  interface MoreRecords {
    /** In the order in which they were imposed. */
    penalties: Penalty[]
  }
}

export const records: Sample<'penalties'> = { penalties: () => [] }

/** What was to be paid for a class missed between two days, counted from today. */
const plans: [from: number, to: number, type: Penalty['type'], fate?: 'cancelled' | 'deleted'][] = [
  [-30, -24, 1, 'deleted'],
  [-24, -18, 2, 'cancelled'],
  [-18, -12, 2],
  [-12, -8, 1],
  [-6, -1, 1],
]

/** The first venue's penalties from before the rule was switched off. */
export function extend(db: Db, now: Date) {
  const missed = db.bookings
    .filter(({ status, venues_id, card_type, order_type }) => !status && venues_id === 1 && !card_type && !order_type)
    .sort((one, other) => one.user_membership_card_id - other.user_membership_card_id)

  for (const [from, to, type, fate] of plans) {
    const [first, last] = [from, to].map((day) => seconds(dayAt(now, day).getTime()))
    const booking = missed.findLast(
      ({ subscribe_time, user_id }) =>
        subscribe_time > Number(first) &&
        subscribe_time < Number(last) &&
        !db.penalties.some((penalty) => penalty.user_id === user_id),
    )
    const card = db.memberCards.find(({ id }) => id === booking?.user_membership_card_id)
    if (!booking || !card) continue
    const end = new Date(endOf(db, booking).replace(' ', 'T'))
    const penalty = impose(db, card, [booking], { type, day: type === 1 ? 7 : 3 }, end)
    if (fate === 'cancelled') cancelPenalty(db, penalty, end, { id: 1 })
    if (fate === 'deleted') Object.assign(penalty, { user_id: 0, user_membership_card_id: 0, course_subscribe_id: [] })
  }
}
