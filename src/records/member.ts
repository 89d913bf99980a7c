import type { Flag, Sex } from './common'

/** A person of the brand (`user`): a member, or a visitor while `is_membership` is 0. */
export interface Member {
  id: number
  appid: number
  venues_id: number
  /** Unique to the person; the members' own app shows the same number. */
  uuid: string
  real_name: string
  nickname: string
  phone: string
  area_code: string
  avatar: string
  sex: Sex
  birthday: string
  /** Join date as entered by hand; may be empty. */
  rdate: string
  visitor_time: string
  integral: number
  remark: string
  is_membership: Flag
  /** The membership consultant; 0 when there is none. */
  store_user_id: number
  program_open_id: string
  wechat_open_id: string
  create_time: string
}

export type Visitor = Member

export interface MemberRow extends Member {
  store_user: { id: number; real_name: string } | null
  venue: { id: number; name: string } | null
  /** Yuan spent, used up from cards, and still on them. */
  user_balance?: { total_pay: number; total_consume: number; total_balance: number }
}

export type MemberBrief = Pick<Member, 'id' | 'real_name' | 'nickname' | 'avatar' | 'phone' | 'sex'>
