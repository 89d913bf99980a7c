import type { ClassSchedule } from '@/records/class-schedule'
import { type Context, type Handlers, page, type Params, staffBrief, venueOf } from '../../core'
import { coachDay, privateBookings } from '../private-bookings'
import { bookingRow, lessonRow } from '../rows'
import { ruleOf } from '../rules'

function lessonsOf(context: Context, params: Params, types: ClassSchedule['type'][]) {
  const { db, now } = context
  const venue = venueOf(context, params.venues_id)
  const lessons = db.classSchedules
    .filter(({ venues_id, type }) => venues_id === venue.id && types.includes(type))
    .filter(({ start_time }) => start_time.startsWith(String(params.date)))
    .sort((one, other) => one.start_time.localeCompare(other.start_time))
  return page(lessons, params, { show: (lesson) => lessonRow(db, lesson, now) })
}

export const course: Handlers<'course'> = {
  GroupList: (params, context) =>
    lessonsOf(context, params, { 1: [2 as const], 2: [0 as const] }[Number(params.has_fine)] ?? [0, 2]),

  /** The timetable's private classes, or the coaches where members book their free time. */
  PrivateList(params, context) {
    const { db, brand } = context
    if (ruleOf(db, brand.id, 'private_subscribe').type === 1) return lessonsOf(context, params, [1])
    const venue = venueOf(context, params.venues_id)
    // Whoever has left is there on the days on which somebody is still booked.
    const booked = new Set(privateBookings(context, venue.id, params.date).map(({ store_user_id }) => store_user_id))
    const coaches = db.staff.filter(({ id, is_private }) => booked.has(id) || (is_private && staffBrief(db, id, venue.id)?.state))
    return page(coaches, params, { show: ({ id }) => coachDay(context, id, venue.id, params.date) })
  },

  PrivateLists(params, context) {
    const venue = venueOf(context, params.venues_id)
    return page(privateBookings(context, venue.id, params.date), params, {
      show: (booking) => bookingRow(context.db, booking, context.now),
    })
  },
}
