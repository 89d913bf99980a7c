import type { Flag } from './common'

/** A named set of booking rules; `content` is JSON text. */
export interface BookingRule {
  id: number
  appid: number
  name: string
  content: string
  create_time: string
  update_time: string
}

export type ReminderKind =
  'birthday' | 'disappear' | 'anniversary' | 'expire' | 'number_card_limit' | 'value_card_limit' | 'open_card' | 'leave_expire'

export interface ReminderSetting {
  id: number
  appid: number
  name: string
  en_name: ReminderKind
  value: number | string
  status: Flag
}

/** An announcement to members; `venues_id` -1 means all venues of the brand. */
export interface Notice {
  id: number
  appid: number
  venues_id: number
  category_id: number
  title: string
  /** HTML as the editor wrote it. */
  content: string
  status: Flag
  weigh: number
  create_time: string
  update_time: string
}

/** Text messages that a brand has left; `sms_count` is the size of its last packages. */
export interface SmsAllowance {
  appid: number
  sms_balance: number
  sms_internation_balance: number
  sms_count: number
  /** 1 where the brand can't buy messages in the app. */
  no_pay?: Flag
}

/** How private classes are booked: 1 on the timetable like group classes, 2 in the coaches' free time. */
export interface PrivateLook {
  type: 1 | 2
}
