import type { MemberCard } from '@/records/member-card'
import { type Db, newestFirst } from '../core'
import { sumsOf } from '../statistics/money'

/** A venue's cards that were sold in a period, newest first. `first` and `last` are days, or months such as "2026-03". */
export function salesAt(db: Db, venues_id: number, first: string, last = first): MemberCard[] {
  const cards = new Map(db.memberCards.map((card) => [card.id, card]))
  return sumsOf(db)
    .filter((sum) => sum.kind === 'sale' && sum.venues_id === venues_id)
    .filter(({ time }) => time >= first && time.slice(0, last.length) <= last)
    .flatMap(({ user_membership_card_id = 0 }) => cards.get(user_membership_card_id) ?? [])
    .sort(newestFirst)
}
