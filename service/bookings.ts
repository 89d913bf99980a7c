import dayjs from 'dayjs'
import type { Booking } from '@/records/booking'
import type { ValidPeriod } from '@/records/card-type'
import type { ClassSchedule } from '@/records/class-schedule'
import { CARD_STATE, type MemberCard } from '@/records/member-card'
import { nextId, Refusal, type Db } from './db'
import { holdsPlace, isWaiting, people } from './rows'
import { dateText, seconds, timeText } from './sample/dates'
import { whenDue } from './settle'

/** Who books, signs in or cancels: one of the staff, or the member. */
export interface Actor {
  channel: Booking['subscribe_channel']
  name: string
  staff: number
}

export interface Wish {
  user_id: number
  user_membership_card_id: number
  subscribe_number: number
  remark: string
  /** Wait for a place instead of taking one. */
  is_queue: boolean
  /** The question that a first try gave has been answered with yes. */
  force: boolean
}

const secondsNow = (now: Date) => seconds(now.getTime())

/** The members' queue rules, which a venue sets for group and for boutique classes; a private class keeps no queue. */
export function keepsQueue(db: Db, lesson: ClassSchedule) {
  const appid = db.venues.find(({ id }) => id === lesson.venues_id)?.appid
  const name = { 0: 'group_queue', 1: '', 2: 'fine_queue', 3: '' }[lesson.type]
  const rule = db.bookingRules.find((other) => other.appid === appid && other.name === name)
  return rule ? (JSON.parse(rule.content) as { status: number }).status === 1 : false
}

const isFull = (db: Db, lesson: ClassSchedule, more: number) => people(placesOf(db, lesson)) + more > lesson.galleryful

/** A class in a coach's free time has no id, and nobody in it before it is booked. */
const bookingsOf = (db: Db, lesson: ClassSchedule) =>
  db.bookings.filter(({ class_schedule_id }) => lesson.id && class_schedule_id === lesson.id)
const placesOf = (db: Db, lesson: ClassSchedule) => bookingsOf(db, lesson).filter(holdsPlace)
const queueOf = (db: Db, lesson: ClassSchedule) =>
  bookingsOf(db, lesson)
    .filter(isWaiting)
    .sort((one, other) => one.queue - other.queue)

/** Charges may have decimals, which must not leave dust on a card. */
const exact = (amount: number) => Math.round(amount * 100) / 100

/** What a course takes from a card; undefined when it doesn't accept the card. */
function chargeOf(db: Db, card: MemberCard, course_id: number, persons: number) {
  const accepted = db.courseCards.find(
    (other) => other.course_id === course_id && other.membership_card_id === card.membership_card_id,
  )
  return accepted && exact(accepted.charge * persons)
}

/** Why a card can't pay for a class on that day; empty when it can. */
export function cardProblem(db: Db, card: MemberCard, course_id: number, persons: number, day: string) {
  const charge = chargeOf(db, card, course_id, persons)
  // Two of the open modes open a card by its use.
  const opensByUse = card.status_id === CARD_STATE.unopened && (card.type === 1 || card.type === 3)
  if (card.delete_time || (card.status_id !== CARD_STATE.normal && !opensByUse)) return '该会员卡当前不可用'
  if (card.valid_time && card.valid_time.slice(0, 10) < day) return '该会员卡在上课前已到期'
  if (charge === undefined) return '该课程不支持此会员卡'
  if (card.card_type && card.limit < charge) return '会员卡余额不足'
  return ''
}

function charge(db: Db, card: MemberCard, booking: Booking, now: Date) {
  if (card.card_type) card.limit = exact(card.limit - booking.limit)
  if (card.status_id === CARD_STATE.unopened && card.type === 1) openCard(db, card, now)
  card.update_time = timeText(now)
}

function openCard(db: Db, card: MemberCard, now: Date) {
  const type = db.cardTypes.find(({ id }) => id === card.membership_card_id)
  const period = type ? (JSON.parse(type.valid_period) as ValidPeriod) : { type: 'year' as const, digital: 1 }
  const bonus = card.card_type ? 0 : card.gift
  card.status_id = CARD_STATE.normal
  card.start_time = dateText(now)
  card.open_card_time = timeText(now)
  card.valid_time = dayjs(now).add(period.digital, period.type).add(bonus, 'day').format('YYYY-MM-DD')
}

/** Books a class, or joins its queue. 701 asks whether to go on; 702 offers the queue as well. */
export function book(db: Db, lesson: ClassSchedule | undefined, wish: Wish, by: Actor, now: Date): string {
  const { user_id, subscribe_number } = wish
  if (!lesson) throw new Refusal('课程安排不存在')
  if (lesson.auto_cancel) throw new Refusal('该课程已停课')
  // Staff may still book for members.
  if (lesson.ext.is_stop && by.channel === 'USER') throw new Refusal('该课程已停止预约')
  if (lesson.end_time <= timeText(now)) throw new Refusal('该课程已结束')
  if (isClosed(db, lesson)) throw new Refusal('场馆在该时段放假')

  const card = db.memberCards.find(({ id }) => id === wish.user_membership_card_id)
  if (!card || card.user_id !== user_id) throw new Refusal('请选择该会员的会员卡')
  const problem = cardProblem(db, card, lesson.course_id, subscribe_number, lesson.start_time.slice(0, 10))
  if (problem) throw new Refusal(problem)
  if (!Number.isInteger(subscribe_number) || subscribe_number < 1) throw new Refusal('预约人数至少为1人')

  const own = bookingsOf(db, lesson).filter((booking) => booking.user_id === user_id && booking.status !== 2)
  const booking = newBooking(db, lesson, card, wish, by, now)
  if (wish.is_queue) {
    if (!keepsQueue(db, lesson)) throw new Refusal('该课程未开启排队')
    if (lesson.start_time <= timeText(now)) throw new Refusal('该课程已开始，不能排队')
    if (own.some(isWaiting)) throw new Refusal('该会员已在排队中')
    const queue = queueOf(db, lesson).length + 1
    db.bookings.push({ ...booking, queue, queue_on: 1, queue_time: secondsNow(now) })
    return '排队成功'
  }
  if (!wish.force) {
    // One yes answers for all of it.
    const known = own.some(holdsPlace) ? '该会员已预约本课程，' : own.length ? '该会员已在本课程排队中，' : ''
    const full = isFull(db, lesson, subscribe_number) ? '该课程已约满，' : ''
    if (known || full) throw new Refusal(`${known}${full}是否继续预约？`, !known && keepsQueue(db, lesson) ? 702 : 701)
  }
  charge(db, card, booking, now)
  db.bookings.push(booking)
  // Whoever has got a place no longer waits for one, or would pay again on moving up.
  for (const waiting of own.filter(isWaiting)) leaveQueue(waiting, 2, '已直接预约', now)
  number(queueOf(db, lesson))
  return '预约成功'
}

type Times = Pick<ClassSchedule, 'venues_id' | 'start_time' | 'end_time'>

export const isClosed = (db: Db, { venues_id, start_time, end_time }: Times) =>
  db.holidays.some(
    (closure) =>
      closure.venues_id === venues_id && closure.status < 2 && closure.start_time < end_time && closure.end_time > start_time,
  )

function newBooking(db: Db, lesson: ClassSchedule, card: MemberCard, wish: Wish, by: Actor, now: Date): Booking {
  return {
    id: nextId(db.bookings),
    venues_id: lesson.venues_id,
    type: lesson.type,
    card_type: card.card_type,
    limit: chargeOf(db, card, lesson.course_id, wish.subscribe_number) ?? 0,
    user_id: wish.user_id,
    user_membership_card_id: card.id,
    course_id: lesson.course_id,
    class_schedule_id: lesson.id,
    store_user_id: lesson.store_user_id,
    subscribe_time: seconds(new Date(lesson.start_time.replaceAll('-', '/')).getTime()),
    subscribe_number: wish.subscribe_number,
    subscribe_channel: by.channel,
    ext: { subscribe_real_name: by.name, sign_real_name: '' },
    remark: wish.remark,
    create_time: timeText(now),
    ...{ status: 0, order_type: 0, pay_price: 0, order_data: null, integral: 0, sign_mode_text: '', sign_time: 0 },
    ...{ cancel_time: 0, cancel_notice: '', cancel_store_user_id: 0 },
    ...{ queue: 0, queue_on: 0, queue_status: 0, queue_msg: '', queue_time: 0, queue_success_time: 0 },
  }
}

export function signIn(db: Db, booking: Booking, by: Actor, now: Date) {
  if (booking.status !== 0) throw new Refusal(booking.status === 1 ? '该会员已签到' : '该预约已取消')
  if (isWaiting(booking)) throw new Refusal('该会员还在排队中')
  const venue = db.venues.find(({ id }) => id === booking.venues_id)
  const points = db.configFields.find(({ appid, field }) => appid === venue?.appid && field === 'sign_integral')
  const member = db.members.find(({ id }) => id === booking.user_id)
  const card = db.memberCards.find(({ id }) => id === booking.user_membership_card_id)
  booking.status = 1
  booking.sign_time = secondsNow(now)
  booking.sign_mode_text = '店员签到'
  booking.ext = { ...booking.ext, sign_real_name: by.name }
  booking.integral = Number(points?.store_config?.value ?? points?.default) || 0
  if (member) member.integral += booking.integral
  if (card?.status_id === CARD_STATE.unopened && card.type === 3) openCard(db, card, now)
}

/** Back to booked: the card has paid, and stays as it is. */
export function cancelSignIn(db: Db, booking: Booking) {
  if (booking.status !== 1) throw new Refusal('该预约未签到')
  const member = db.members.find(({ id }) => id === booking.user_id)
  if (member) member.integral -= booking.integral
  Object.assign(booking, {
    status: 0,
    integral: 0,
    sign_time: 0,
    sign_mode_text: '',
    ext: { ...booking.ext, sign_real_name: '' },
  })
}

/** Gives the place and the charge back, or leaves the queue. */
export function cancel(db: Db, booking: Booking, by: Actor, now: Date) {
  if (booking.status !== 0) throw new Refusal(booking.status === 1 ? '已签到的预约不能取消' : '该预约已取消')
  const notice = by.channel === 'USER' ? '自主取消' : '店员取消'
  if (isWaiting(booking)) leaveQueue(booking, 2, notice, now)
  else refund(db, booking, now)
  Object.assign(booking, { status: 2, cancel_time: secondsNow(now), cancel_notice: notice, cancel_store_user_id: by.staff })
  const lesson = db.classSchedules.find(({ id }) => id === booking.class_schedule_id)
  if (lesson) moveUp(db, lesson, now)
}

function refund(db: Db, booking: Booking, now: Date) {
  const card = db.memberCards.find(({ id }) => id === booking.user_membership_card_id)
  if (!card || !booking.card_type) return
  card.limit = exact(card.limit + booking.limit)
  card.update_time = timeText(now)
}

const leaveQueue = (booking: Booking, queue_status: 2 | 3, queue_msg: string, now: Date) =>
  Object.assign(booking, { status: 2, queue: 0, queue_status, queue_msg, cancel_time: secondsNow(now), cancel_notice: queue_msg })

/** Free places go to the first who wait and can pay. */
function moveUp(db: Db, lesson: ClassSchedule, now: Date) {
  const isOpen = !lesson.auto_cancel && !lesson.ext.is_stop && !isClosed(db, lesson) && lesson.start_time > timeText(now)
  for (const booking of isOpen ? queueOf(db, lesson) : []) {
    if (isFull(db, lesson, booking.subscribe_number)) break
    const card = db.memberCards.find(({ id }) => id === booking.user_membership_card_id)
    const day = lesson.start_time.slice(0, 10)
    const problem = card ? cardProblem(db, card, lesson.course_id, booking.subscribe_number, day) : '会员卡已删除'
    if (!card || problem) {
      leaveQueue(booking, 3, problem, now)
      continue
    }
    // The course may have changed its charge since.
    booking.limit = chargeOf(db, card, lesson.course_id, booking.subscribe_number) ?? 0
    charge(db, card, booking, now)
    Object.assign(booking, { queue: 0, queue_status: 1, queue_success_time: secondsNow(now) })
  }
  number(queueOf(db, lesson))
}

const number = (queue: Booking[]) => queue.forEach((booking, index) => (booking.queue = index + 1))

/** Puts those who wait in the order of the ids; whoever isn't named keeps to the end. */
export function orderQueue(db: Db, lesson: ClassSchedule, ids: number[]) {
  const place = ({ id }: Booking) => (ids.includes(id) ? ids.indexOf(id) : ids.length)
  number(queueOf(db, lesson).sort((one, other) => place(one) - place(other)))
}

/** Whoever still waits when the class begins has waited in vain. */
whenDue((db, now) => {
  const time = secondsNow(now)
  for (const booking of db.bookings)
    if (isWaiting(booking) && booking.subscribe_time <= time) leaveQueue(booking, 3, '开课前没有空出名额', now)
})
