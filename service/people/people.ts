import type { Flag } from '@/records/common'
import type { Member, MemberRow } from '@/records/member'
import type { Venue } from '@/records/venue'
import {
  byId,
  type Context,
  date,
  type Db,
  given,
  id,
  isSentAgain,
  newestFirst,
  nextId,
  oneOf,
  type Params,
  Refusal,
  revise,
  text,
  time,
  timeText,
  venuesOf,
  whole,
} from '../core'
import { cancelBookings, deleteCard, type Desk } from '../cards/operations'
import { phoneOf } from '../messages/codes'
import { changePoints } from './points'
import { assetsByPerson } from '../statistics/assets'

export const isMember = ({ is_membership }: Member) => is_membership === 1
export const isVisitor = ({ is_membership }: Member) => !is_membership

/** Rights whose screens list people, show one of them, or choose one. */
const ABOUT_PEOPLE = [
  ...['s_user_list', 's_user_add', 's_user_edit', 's_visitors_list', 's_visitors_add', 's_visitors_edit'],
  ...['s_user_track', 's_user_track_list', 's_user_track_add', 's_visitor_track_list', 's_visitor_track_add'],
  ...['s_workbench_subscribe', 's_workbench_promise_penalty', 's_user_side_info', 's_user_integral_log', 's_ask_log'],
  ...['s_user_vipcard', 's_user_vipcard_add', 's_user_vipcard_shift', 's_locker', 's_locker_record', 's_comments_custom'],
  ...['s_inquire', 's_contract_add', 's_mclass', 's_card_total', 's_card_management_statistics', 's_class_statistics'],
  's_finance_overview',
]

/** Names and numbers of members and visitors are for those whose work is with them. */
export const demandPeople = ({ demand }: Context) => demand(...ABOUT_PEOPLE)
export const isAboutPeople = ({ can }: Context) => ABOUT_PEOPLE.some(can)

/** People of a venue, newest first: members, visitors, or both. */
export function peopleOf(context: Context, venues_id: unknown, isWanted: (person: Member) => boolean) {
  const venues = new Set(venuesOf(context, venues_id).map((venue) => venue.id))
  return context.db.members.filter((person) => venues.has(person.venues_id) && isWanted(person)).sort(newestFirst)
}

/** What somebody has paid and not got back, how much of it is used up, and how much is still on their cards. */
function balanceOf(db: Db, { id }: Member, now: Date) {
  const { total_pay = 0, total_consume = 0, total_balance = 0 } = assetsByPerson(db, now, { user_id: id }).get(id) ?? {}
  return { total_pay, total_consume, total_balance }
}

/** Anybody of the brand, at whichever venue they are; null when they were deleted. */
export function personRow({ db, brand, now }: Context, key: unknown): MemberRow | null {
  const person = byId(db.members, id(key))
  if (person?.appid !== brand.id) return null
  return {
    ...person,
    store_user: byId(db.staff, person.store_user_id),
    venue: byId(db.venues, person.venues_id),
    user_balance: balanceOf(db, person, now),
  }
}

export const SEXES = ['保密', '男', '女']

/** Refuses a phone number that another person of the brand has. At another venue the caller can't find them. */
function ownPhone({ db, brand, venue }: Context, params: Params, own?: Member) {
  const phone = phoneOf(params)
  const holder = personWith(db, brand.id, phone)
  if (holder && holder !== own) throw new Refusal(`该手机号已登记为${knownAs(db, holder, venue)}`)
  return phone
}

/** "会员", or "湖滨馆的会员" for who is at another venue than this one. */
export const knownAs = (db: Db, { venues_id, is_membership }: Member, here?: Venue) =>
  `${venues_id === here?.id ? '' : `${byId(db.venues, venues_id)?.name ?? '其他场馆'}的`}${is_membership ? '会员' : '访客'}`

export const personWith = (db: Db, appid: number, { phone, area_code }: Pick<Member, 'phone' | 'area_code'>) =>
  db.members.find((person) => person.appid === appid && person.phone === phone && person.area_code === area_code)

const entered = (context: Context, params: Params, own?: Member) => ({
  real_name: text(params.real_name, '请输入姓名', { max: 40 }),
  ...ownPhone(context, params, own),
  sex: oneOf(params.sex, [0, 1, 2] as const),
  ...given(params, {
    nickname: (value) => text(value, undefined, { max: 40 }),
    avatar: (value) => text(value),
    birthday: (value) => date(value),
    visitor_time: (value) => time(value).slice(0, 16),
    remark: (value) => text(value, undefined, { max: 200 }),
    store_user_id: (value) => adviserOf(context, value),
  }),
})

function adviserOf({ db, brand }: Context, value: unknown) {
  const adviser = id(value)
  if (adviser && byId(db.staff, adviser)?.appid !== brand.id) throw new Refusal('会籍顾问不存在')
  return adviser
}

const EDITED = '编辑资料'

/** What a form adds to the points that it was opened with; it takes a right of its own. */
function pointsOf(context: Context, { integral, old_integral }: Params, present: number) {
  const difference = integral === undefined ? 0 : whole(integral) - (old_integral === undefined ? present : whole(old_integral))
  if (difference) context.demand('s_user_change_integral')
  return difference
}

/** A person who isn't on record yet. */
export const newPerson = (db: Db, fields: Partial<Member>, now: Date): Member => ({
  id: nextId(db.members),
  uuid: String(Math.max(...db.members.map(({ uuid }) => Number(uuid))) + 1),
  appid: 0,
  venues_id: 0,
  real_name: '',
  nickname: '',
  phone: '',
  area_code: '86',
  avatar: '',
  sex: 0,
  birthday: '',
  rdate: '',
  visitor_time: '',
  integral: 0,
  remark: '',
  is_membership: 1,
  store_user_id: 0,
  program_open_id: '',
  wechat_open_id: '',
  create_time: timeText(now),
  update_time: timeText(now),
  ...fields,
})

export function addPerson(context: Context, params: Params, is_membership: Flag) {
  const { db, brand, venue, now } = context
  if (!venue) throw new Refusal('请选择场馆')
  const place = { appid: brand.id, venues_id: venue.id, is_membership }
  const known = personWith(db, brand.id, phoneOf(params))
  if (known && isSentAgain([known], { ...place, ...entered(context, params, known) }, now)) return
  const person = newPerson(db, { ...entered(context, params), ...place }, now)
  const points = pointsOf(context, params, 0)
  db.members.push(person)
  changePoints(db, person, points, '新增会员', now)
}

export function editPerson(context: Context, person: Member, params: Params) {
  const fields = entered(context, params, person)
  const { db, now } = context
  const points = pointsOf(context, params, person.integral)
  // Sent again for want of an answer, it is the form that made the record what it is.
  const isRepeated =
    params.update_time !== person.update_time &&
    db.pointsChanges.some(
      ({ user_id, type, change_integral, update_time }) =>
        user_id === person.id && type === EDITED && change_integral === points && update_time === person.update_time,
    )
  const change = isRepeated ? 0 : points
  if (person.integral + change < 0) throw new Refusal(`积分不足，当前积分为${person.integral}`)
  revise(person, fields, params, now, change !== 0)
  changePoints(db, person, change, EDITED, now)
}

/** What they had booked is cancelled and their cards go; what has taken place stays as history. */
export function deletePerson(desk: Desk, person: Member) {
  const { db } = desk
  const isOwn = ({ user_id }: { user_id: number }) => user_id === person.id
  // The cards that they have paid for would never be issued.
  if (db.teams.some(({ status, member }) => !status && member.some(isOwn)))
    throw new Refusal('该会员有未完成的拼团，成团后才能删除')
  const others = <Item extends { user_id: number }>(items: Item[]) => items.filter((item) => !isOwn(item))
  cancelBookings(desk, isOwn, '会员已删除')
  for (const card of db.memberCards) {
    if (!isOwn(card) || card.delete_time) continue
    deleteCard(desk, card)
    // Nobody's from now on: its sale still counts, unlike that of a card that was deleted by itself.
    card.user_id = 0
  }
  db.bodyTests = others(db.bodyTests)
  db.pointsChanges = others(db.pointsChanges)
  db.members.splice(db.members.indexOf(person), 1)
}
