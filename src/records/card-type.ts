import type { CardKind, Flag } from './common'

/** What a new card is issued from (`membership_card`). */
export interface CardType {
  id: number
  appid: number
  /** -1: valid in every venue of the brand. */
  venues_id: number
  /** 0 member card, 1 trial card. */
  kind: Flag
  name: string
  type: CardKind
  /** Uses or yuan; 0 for a period card. */
  limit: number
  price: number
  /** JSON text of a `ValidPeriod`. */
  valid_period: string
  setting: CardSetting
  create_time: string
}

export interface ValidPeriod {
  type: 'day' | 'month' | 'year'
  digital: number
}

/** Fields typed by hand are kept as they were typed, so a number may be a text; empty means no limit. */
export interface CardSetting {
  /** "0" no leave, "1" any leave, "2" within the two figures below. */
  leave_option: '0' | '1' | '2'
  leave_number?: number | string
  leave_day?: number | string
  single_subscribe_limit: number | string
  every_day_subscribe_limit: number | string
  every_week_subscribe_limit: number | string
  every_month_subscribe_limit: number | string
  every_interval_limit: number | string
  subscribe_day: number | string
  not_finished_subscribe_limit: number | string
  cancel_subscribe_limit: number | string
  /** 1 day, 2 week, 3 month. */
  cancel_subscribe_cycle: 1 | 2 | 3
  /** 1 all day, 2 the slots of `dayparting`. */
  dayparting_select: 1 | 2
  dayparting: { support_days: string; start_time: string; end_time: string }[]
}

/** A card type that a course accepts, and what one person's lesson takes from such a card. */
export interface CourseCard {
  course_id: number
  membership_card_id: number
  type: CardKind
  charge: number
}

export interface CardTypeRow extends CardType {
  course: { course_id: number; name: string; charge: number }[]
}

/** Several cards sold together. */
export interface CardCombo {
  id: number
  name: string
  /** Ids of the card types that it holds. */
  card_group?: number[]
  venues_id: number
}
