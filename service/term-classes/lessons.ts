import type { BenchLesson, TermLesson, TermLessonRow } from '@/records/mclass'
import { byId, type Db, staffBrief, timeText } from '../core'
import { totalsOf } from './attendance'
import type { TermClassLookup } from './lookup'

export function lessonRow(db: Db, lesson: TermLesson, now: Date): TermLessonRow {
  const course = byId(db.termCourses, lesson.course_id)
  const term = byId(db.termClasses, lesson.mclass_grade_id)
  return {
    time_hm: lesson.start_time.slice(11, 16),
    course: course && { id: course.id, name: course.name, type: course.type },
    store_user: staffBrief(db, lesson.store_user_id, lesson.venues_id),
    classroom: byId(db.classrooms, lesson.classroom_id),
    mclass_grade: term && { id: term.id, name: term.name },
    overdue: lesson.end_time <= timeText(now) ? 1 : 0,
    ...lesson,
  }
}

export const benchLesson = (db: Db, lookup: TermClassLookup, lesson: TermLesson, now: Date): BenchLesson => ({
  ...totalsOf(lookup, lesson),
  ...lessonRow(db, lesson, now),
})

/** The lessons that still need a coach, a room or a venue: `comingLessons(db, now, { store_user_id: 3 })`. */
export const comingLessons = (
  { termLessons }: Db,
  now: Date,
  needed: Partial<Pick<TermLesson, 'store_user_id' | 'classroom_id' | 'venues_id'>>,
) =>
  termLessons.filter(
    (lesson) =>
      !lesson.auto_cancel &&
      lesson.start_time > timeText(now) &&
      Object.entries(needed).every(([field, id]) => lesson[field as keyof typeof needed] === id),
  )

export const byStart = (one: TermLesson, other: TermLesson) => one.start_time.localeCompare(other.start_time) || one.id - other.id
