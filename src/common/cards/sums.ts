import type { CardType } from '@/records/card-type'
import type { CardKind } from '@/records/common'
import type { MemberCard } from '@/records/member-card'
import { exact } from '../utils/money'
import { addPeriod, readPeriod } from './period'

type Typed = number | string

/** What was typed into a form, where it is a number above 0. */
const above = (value: Typed) => Math.max(0, Number(value) || 0)

/** Uses are whole, yuan have cents. */
const amount = (kind: CardKind, value: Typed) => (kind === 2 ? exact(above(value)) : Math.trunc(above(value)))

/** What a new card of a type holds with its bonus. */
export const withGift = ({ type, limit }: Pick<CardType, 'type' | 'limit'>, gift: Typed) =>
  exact(amount(type, limit) + amount(type, gift))

/**
 * The balance rows that a form shows when a card of one kind gets a type of another: what is carried over, the bonus (in the
 * new unit) and the total. What isn't shown counts nothing, and is sent as 0.
 */
export const balanceRows = (operation: 'renew' | 'upgrade', present: CardKind, chosen: CardKind) => ({
  carried: operation === 'renew' && chosen !== 0 && present === chosen,
  gift: chosen !== 0 && (operation === 'renew' ? present === chosen : present !== 0),
  total: chosen !== 0,
})

/** What a card holds with its new type, by the rows that are shown. Uses carried over count only when they are whole. */
export function newBalance(
  shown: ReturnType<typeof balanceRows>,
  chosen: Pick<CardType, 'type' | 'limit'>,
  { remaining, gift }: Record<'remaining' | 'gift', Typed>,
) {
  if (!shown.total) return 0
  const carries = shown.carried && (chosen.type === 2 || Number.isInteger(Number(remaining)))
  return exact(withGift(chosen, shown.gift ? gift : 0) + (carries ? amount(chosen.type, remaining) : 0))
}

/** The last day of a renewed card: nothing for a card that isn't open, and no day is lost to the time since it expired. */
export function renewedExpiry(
  { valid_time }: Pick<MemberCard, 'valid_time'>,
  chosen: Pick<CardType, 'valid_period'>,
  today: string,
) {
  const period = readPeriod(chosen.valid_period)
  if (!valid_time || !period) return ''
  return addPeriod(valid_time > today ? valid_time : today, period)
}

/** The price of an upgrade in whole yuan, less what the old card is worth. Below 0 it can't be saved. */
export const upgradePrice = ({ price }: Pick<CardType, 'price'>, remaining: Typed) =>
  Math.trunc(price) - Math.trunc(above(remaining))

/** How much of what was paid for a card is used up, and how much is still on it: that is what a refund gives back. */
export function cardValue(paid: number, { used, left }: { used: number; left: number }) {
  const consume = left > 0 ? exact((paid * Math.max(0, used)) / (Math.max(0, used) + left)) : paid
  return { consume, balance: exact(paid - consume) }
}
