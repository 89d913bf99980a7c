import type { CardType } from './card-type'
import type { CardKind, Flag } from './common'
import type { MemberBrief } from './member'

/** States of a card, as keys of the card status dictionary; only a normal card books. */
export const CARD_STATE = {
  normal: 2,
  leave: 3,
  expired: 6,
  stopped: 8,
  refunded: 9,
  unopened: 14,
  lost: 16,
} as const

/** A card issued to a member (`user_membership_card`). */
export interface MemberCard {
  id: number
  appid: number
  /** The venue that issued the card. */
  venues_id: number
  number: string
  user_id: number
  membership_card_id: number
  card_type: CardKind
  /** One of `CARD_STATE`. */
  status_id: number
  /** Opens: 0 at once, 1 with the first booking, 2 on `specific_time`, 3 with the first class. */
  type: 0 | 1 | 2 | 3
  specific_time: string | 0
  start_time: string | 0
  /** 0 while the card isn't opened, as is `valid_time`. */
  open_card_time: string | 0
  valid_time: string | 0
  /** What is left: uses or yuan. Not shown for a period card. */
  limit: number
  /** Bonus granted at issue, in days, uses or yuan. */
  gift: number
  actual_amount: number
  payment_method_id: number
  recommend: string
  remark: string
  leave_day: number
  leave_number: number
  leave: number
  first_open_card: number
  /** 0 sold in the venue, anything else online. */
  channel: number
  create_time: string
  update_time: string
  delete_time: number
}

export interface MemberCardRow extends MemberCard {
  valid_time_text: string
  /** Yuan used up, and yuan still on the card. */
  consume: number
  balance: number
  user: MemberBrief | null
  card: CardType | null
  venues: { id: number; name: string } | null
}

/** A member's card as the card picker lists it for a course. */
export interface PayableCard extends MemberCardRow {
  course_limit: boolean
  status: { id: number; name: string }
}

/** One operation on a card. */
export interface CardChange {
  id: number
  user_membership_card_id: number
  /** The kind of change, a key of the card status dictionary. */
  user_membership_card_status_id: number
  /** The leave's period; empty for other changes. */
  start_time: string
  end_time: string
  remark: string
  /** 0 when the system made the change. */
  store_user_id: number
  create_time: string
}

export interface CardChangeRow extends CardChange {
  status?: { id: number; name: string }
  store_user?: { real_name: string }
}

/** An entry of the dictionary of card states and card operations. */
export interface CardStatus {
  id: number
  name: string
  image: string
  bg: string
  ico: string
  /** Offered as a value of the card list's filter. */
  is_filtrate: Flag
}
