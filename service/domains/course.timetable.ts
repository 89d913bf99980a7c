import type { ClassScheduleRow } from '@/records/class-schedule'
import type { Handlers } from '../handlers'
import { recordOf, venueOf } from '../rights'
import { lessonRow } from '../rows'
import { dateText, dayAt } from '../sample/dates'

/** The days of a week, Monday first; 0 is this week. */
function daysOf(week: number, now: Date) {
  const monday = week * 7 - ((now.getDay() + 6) % 7)
  return Array.from({ length: 7 }, (_, day) => dateText(dayAt(now, monday + day)))
}

export const course: Handlers<'course'> = {
  DetailClassSchedule({ id }, context) {
    const { db, now } = context
    return lessonRow(db, recordOf(context, db.classSchedules, id, '课程安排不存在'), now)
  },

  /** A venue's week: start times, below each of them the weekdays "1" to "7", and on each the classes that begin then. */
  ClassSchedule({ venues_id, currentWeek }, context) {
    const { db, now } = context
    const venue = venueOf(context, venues_id)
    const days = daysOf(Number(currentWeek) || 0, now)
    const lessons = db.classSchedules.filter(
      (lesson) => lesson.venues_id === venue.id && days.includes(lesson.start_time.slice(0, 10)),
    )
    const times = [...new Set(lessons.map(({ start_time }) => start_time.slice(11, 16)))].sort()
    const startingAt = (start: string): ClassScheduleRow[] =>
      lessons.filter(({ start_time }) => start_time.startsWith(start)).map((lesson) => lessonRow(db, lesson, now))
    return {
      list: Object.fromEntries(
        times.map((time) => [time, Object.fromEntries(days.map((day, index) => [index + 1, startingAt(`${day} ${time}`)]))]),
      ),
    }
  },
}
