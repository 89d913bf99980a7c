import { exact } from '@/common/utils/money'
import type { Flag } from '@/records/common'
import type { Member, MemberRow } from '@/records/member'
import {
  byId,
  type Context,
  date,
  type Db,
  given,
  id,
  isSentAgain,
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
import { valueOf } from '../cards/value'
import { phoneOf } from '../messages/codes'
import { changePoints } from './points'
import { holdsPlace } from '../bookings/rows'

export const isMember = ({ is_membership }: Member) => is_membership === 1
export const isVisitor = ({ is_membership }: Member) => !is_membership

/** People of a venue, newest first: members, visitors, or both. */
export function peopleOf(context: Context, venues_id: unknown, isWanted: (person: Member) => boolean) {
  const venues = new Set(venuesOf(context, venues_id).map((venue) => venue.id))
  return context.db.members
    .filter((person) => venues.has(person.venues_id) && isWanted(person))
    .sort((one, other) => other.create_time.localeCompare(one.create_time) || other.id - one.id)
}

const sum = (amounts: number[]) => exact(amounts.reduce((total, amount) => total + amount, 0))

/** What somebody has paid and not got back, how much of it is used up, and how much is still on their cards. */
function balanceOf(db: Db, { id }: Member, now: Date) {
  const cards = db.memberCards.filter((card) => card.user_id === id && !card.delete_time).map((card) => valueOf(db, card, now))
  const total_consume = sum(cards.map(({ consume }) => consume))
  const total_balance = sum(cards.map(({ balance }) => balance))
  const paidOnline = db.bookings.filter((booking) => booking.user_id === id && booking.order_type && holdsPlace(booking))
  return {
    total_pay: sum([total_consume, total_balance, ...paidOnline.map(({ pay_price }) => pay_price)]),
    total_consume,
    total_balance,
  }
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

/** Refuses a phone number that another person of the brand has. */
function ownPhone({ db, brand }: Context, params: Params, own?: Member) {
  const phone = phoneOf(params)
  const holder = personWith(db, brand.id, phone)
  if (holder && holder !== own) throw new Refusal(`该手机号已登记为${holder.is_membership ? '会员' : '访客'}`)
  return phone
}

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

/** What a form adds to the points that somebody has; it takes a right of its own. */
function pointsOf(context: Context, { integral }: Params, present: number) {
  const difference = integral === undefined ? 0 : whole(integral) - present
  if (difference) context.demand('s_user_change_integral')
  return difference
}

/** A person who isn't on record yet. */
export const newPerson = (db: Db, fields: Partial<Member>, now: Date): Member => ({
  id: nextId(db.members),
  uuid: String(Math.max(...db.members.map(({ uuid }) => Number(uuid))) + 1),
  ...{ appid: 0, venues_id: 0, real_name: '', nickname: '', phone: '', area_code: '86', avatar: '', sex: 0, birthday: '' },
  ...{ rdate: '', visitor_time: '', integral: 0, remark: '', is_membership: 1, store_user_id: 0 },
  ...{ program_open_id: '', wechat_open_id: '' },
  ...{ create_time: timeText(now), update_time: timeText(now) },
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
  const points = pointsOf(context, params, person.integral)
  revise(person, fields, params, context.now)
  changePoints(context.db, person, points, '编辑资料', context.now)
}

/** What they had booked is cancelled and their cards go; what has taken place stays as history. */
export function deletePerson(desk: Desk, person: Member) {
  const { db } = desk
  const isOwn = ({ user_id }: { user_id: number }) => user_id === person.id
  const others = <Item extends { user_id: number }>(items: Item[]) => items.filter((item) => !isOwn(item))
  cancelBookings(desk, isOwn, '会员已删除')
  for (const card of db.memberCards) if (isOwn(card) && !card.delete_time) deleteCard(desk, card)
  db.bodyTests = others(db.bodyTests)
  db.pointsChanges = others(db.pointsChanges)
  db.members.splice(db.members.indexOf(person), 1)
}
