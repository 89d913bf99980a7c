import type { Booking } from '@/records/booking'
import type { Course } from '@/records/course'
import { book, cancel, cancelSignIn, cardProblem, keepsQueue, orderQueue, signIn, type Actor } from '../bookings'
import { Refusal } from '../db'
import { freeClass, slotsOf } from '../free-time'
import type { Context, Handlers, Params } from '../handlers'
import { find, page } from '../lists'
import { recordOf, venueOf } from '../rights'
import { bookingRow, cardRow, holdsPlace, isWaiting, lessonRow, people, staffBrief } from '../rows'
import { dateText } from '../sample/dates'

const byDesk = ({ staff }: Context): Actor => ({ channel: 'STORE', name: staff.real_name, staff: staff.id })

const lessonOf = (context: Context, id: unknown) => recordOf(context, context.db.classSchedules, id, '课程安排不存在')

function bookingOf(context: Context, { id, user_id }: Params) {
  const booking = recordOf(context, context.db.bookings, id, '预约不存在')
  if (user_id && booking.user_id !== Number(user_id)) throw new Refusal('预约与会员不符')
  return booking
}

/** Rights are held at a venue, and change nothing at another. */
function atOwnVenue<Item extends { venues_id: number }>({ venue }: Context, item: Item) {
  if (item.venues_id !== venue?.id) throw new Refusal('请先切换到该场馆')
  return item
}

/** The private class that a booking in a coach's free time asks for. */
function freeClassOf({ db, now, venue }: Context, { store_user_id, course_id, start_time }: Params) {
  if (!venue) throw new Refusal('请选择场馆')
  const course = find(db.courses, course_id, '课程不存在')
  return freeClass(db, venue, Number(store_user_id), course, String(start_time), now)
}

const dayOf = ({ subscribe_time }: Booking) => dateText(new Date(subscribe_time * 1000))
const byTime = (one: Booking, other: Booking) => one.subscribe_time - other.subscribe_time || one.id - other.id

function lessonsOf(context: Context, { venues_id, date }: Params, type: Course['type'][]) {
  const { db, now } = context
  const venue = venueOf(context, venues_id)
  return db.classSchedules
    .filter((lesson) => lesson.venues_id === venue.id && type.includes(lesson.type) && lesson.start_time.startsWith(String(date)))
    .sort((one, other) => one.start_time.localeCompare(other.start_time))
    .map((lesson) => lessonRow(db, lesson, now))
}

/** Private bookings of a day: a venue's, or one coach's in it. */
function privateBookings({ db }: Context, venues_id: number | undefined, date: unknown, coach?: number) {
  return db.bookings
    .filter((booking) => booking.type === 1 && booking.venues_id === venues_id && dayOf(booking) === date)
    .filter((booking) => !coach || booking.store_user_id === coach)
    .sort(byTime)
}

function coachDay(context: Context, coach: number, venues_id: number, date: unknown) {
  const person = staffBrief(context.db, coach, venues_id)
  if (!person) throw new Refusal('教练不存在')
  const placed = privateBookings(context, venues_id, date, coach).filter(holdsPlace)
  return {
    ...person,
    total_sign_in: people(placed.filter(({ status }) => status === 1)),
    total_subscribe: people(placed),
  }
}

export const course: Handlers<'course'> = {
  /** `has_fine` 2 asks for group classes, 1 for boutique classes. */
  GroupList(params, context) {
    const types = { 1: [2 as const], 2: [0 as const] }[Number(params.has_fine)] ?? [0 as const, 2 as const]
    return page(lessonsOf(context, params, types), params)
  },

  /** The timetable's private classes, or the coaches where members book their free time. */
  PrivateList(params, context) {
    const { db, brand } = context
    const rule = db.bookingRules.find(({ appid, name }) => appid === brand.id && name === 'private_subscribe')
    if (rule && (JSON.parse(rule.content) as { type: number }).type === 1) return page(lessonsOf(context, params, [1]), params)
    const venue = venueOf(context, params.venues_id)
    const coaches = db.staff.filter(({ id, is_private }) => is_private && staffBrief(db, id, venue.id)?.state)
    return page(
      coaches.map(({ id }) => coachDay(context, id, venue.id, params.date)),
      params,
    )
  },

  PrivateLists(params, context) {
    const venue = venueOf(context, params.venues_id)
    return page(
      privateBookings(context, venue.id, params.date).map((booking) => bookingRow(context.db, booking, context.now)),
      params,
    )
  },
}

export const order: Handlers<'order'> = {
  GroupSubscribeInfo({ id }, context) {
    const lesson = lessonOf(context, id)
    return { ...lessonRow(context.db, lesson, context.now), allow_queue: keepsQueue(context.db, lesson) ? 1 : 0 }
  },

  GroupSubscribeList({ id, not_queue, ...params }, context) {
    const { db, now } = context
    const lesson = lessonOf(context, id)
    const rows = db.bookings
      .filter((booking) => booking.class_schedule_id === lesson.id && !(Number(not_queue) && isWaiting(booking)))
      .sort((one, other) => Number(one.status === 2) - Number(other.status === 2) || other.id - one.id)
    return page(
      rows.map((booking) => bookingRow(db, booking, now)),
      params,
    )
  },

  /** Those who wait in their order, then those who once waited. */
  GroupQueueList({ id }, context) {
    const { db, now } = context
    const lesson = lessonOf(context, id)
    return db.bookings
      .filter((booking) => booking.class_schedule_id === lesson.id && booking.queue_on)
      .sort((one, other) => (one.queue || Infinity) - (other.queue || Infinity) || one.queue_time - other.queue_time)
      .map((booking) => bookingRow(db, booking, now))
  },

  GroupQueueSequence({ id, data }, context) {
    const order = Array.isArray(data) ? data.map((entry: { id?: unknown }) => Number(entry.id)) : []
    orderQueue(context.db, atOwnVenue(context, lessonOf(context, id)), order)
    return context.reply('更新成功', null)
  },

  PrivateSubscribeInfo: ({ store_user_id, venues_id, date }, context) =>
    coachDay(context, Number(store_user_id), venueOf(context, venues_id).id, date),

  PrivateSubscribeList(params, context) {
    const { db, now, venue } = context
    const rows = privateBookings(context, venue?.id, params.date, Number(params.store_user_id))
    return page(
      rows.map((booking) => bookingRow(db, booking, now)),
      params,
    )
  },

  SubscribeInfo: (params, context) => bookingRow(context.db, bookingOf(context, { id: params.id }), context.now),

  /** Warns when the member is in the class already. */
  SubscribeValidate({ user_id, class_schedule_id }, context) {
    const lesson = lessonOf(context, class_schedule_id)
    const own = context.db.bookings.find(
      (booking) => booking.class_schedule_id === lesson.id && booking.user_id === Number(user_id) && booking.status !== 2,
    )
    return own ? { msg: isWaiting(own) ? '该会员已在本课程排队中' : '该会员已预约本课程' } : null
  },

  Subscribe(params, context) {
    context.demand('s_workbench_subscribe')
    const lesson = params.class_schedule_id
      ? atOwnVenue(context, lessonOf(context, params.class_schedule_id))
      : freeClassOf(context, params)
    const wish = {
      user_id: Number(params.user_id),
      user_membership_card_id: Number(params.user_membership_card_id),
      subscribe_number: Number(params.subscribe_number),
      remark: String(params.remark ?? '').slice(0, 50),
      is_queue: Number(params.is_queue) === 1,
      force: Number(params.force) === 1,
    }
    return context.reply(book(context.db, lesson, wish, byDesk(context), context.now), null)
  },

  SignIn(params, context) {
    context.demand('s_workbench_sign_in')
    signIn(context.db, atOwnVenue(context, bookingOf(context, params)), byDesk(context), context.now)
    return context.reply('签到成功', null)
  },

  /** Everybody who has a place in the class and isn't signed in yet. */
  OneSign({ class_schedule_id }, context) {
    context.demand('s_workbench_sign_in')
    const lesson = atOwnVenue(context, lessonOf(context, class_schedule_id))
    const booked = context.db.bookings.filter(
      (booking) => booking.class_schedule_id === lesson.id && booking.status === 0 && !isWaiting(booking),
    )
    if (!booked.length) throw new Refusal('没有可签到的会员')
    for (const booking of booked) signIn(context.db, booking, byDesk(context), context.now)
    return context.reply('签到成功', null)
  },

  /** Some screens offer it with one of the two rights, some with the other. */
  CancelSign(params, context) {
    if (!context.can('s_workbench_cancel_subscribe')) context.demand('s_workbench_cancel_sign')
    cancelSignIn(context.db, atOwnVenue(context, bookingOf(context, params)))
    return context.reply('取消成功', null)
  },

  CancelSubscribe(params, context) {
    context.demand('s_workbench_cancel_subscribe')
    cancel(context.db, atOwnVenue(context, bookingOf(context, params)), byDesk(context), context.now)
    return context.reply('取消成功', null)
  },
}

export const employee: Handlers<'employee'> = {
  SubscribeTimeQuantum({ id, venues_id, date, course_id }, context) {
    const { db, now } = context
    const course = db.courses.find((other) => other.id === Number(course_id))
    return slotsOf(db, venueOf(context, venues_id), Number(id), String(date), course, now)
  },
}

export const user: Handlers<'user'> = {
  /** A member's cards, with whether each can pay for the course today. */
  NewCardList({ course_id, user_id, card_type, ...params }, { db, brand, now }) {
    const rows = db.memberCards
      .filter((card) => card.user_id === Number(user_id) && card.appid === brand.id && !card.delete_time)
      .filter((card) => card_type === undefined || card_type === '' || card.card_type === Number(card_type))
      .map((card) => {
        const state = db.cardStatuses.find(({ id }) => id === card.status_id)
        return {
          ...cardRow(db, card, now),
          course_limit: !cardProblem(db, card, Number(course_id), 1, dateText(now)),
          status: { id: card.status_id, name: state?.name ?? '' },
        }
      })
    return page(rows, params)
  },
}
