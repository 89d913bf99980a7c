import type { TermClass, TermClassRow } from '@/records/mclass'
import { type Context, type Db, recordOf, remove, removeAll, timeText } from '../core'
import { countEnrolled } from './enrolments'
import type { TermClassLookup } from './lookup'

export const termOf = (context: Context, id: unknown) => recordOf(context, context.db.termClasses, id, '班级不存在')

export function classRow(lookup: TermClassLookup, term: TermClass): TermClassRow {
  const { introduction: _, ...row } = term
  return { ...row, user_count: countEnrolled(lookup, term) }
}

/**
 * Deletes a class with its enrolments and lessons, but not its payments. Whoever was moved here from another class still stands
 * on the attendance sheets of that other class. So the enrolments of these people are kept, and only ended.
 */
export function deleteClass(db: Db, term: TermClass, now: Date) {
  const lessonIds = new Set(db.termLessons.flatMap(({ id, mclass_grade_id }) => (mclass_grade_id === term.id ? id : [])))
  const otherLessonIds = new Set(db.termLessons.flatMap(({ id }) => (lessonIds.has(id) ? [] : id)))
  const enrolmentsElsewhere = new Set(
    db.attendances.flatMap(({ mclass_user_id, class_schedule_id }) =>
      otherLessonIds.has(class_schedule_id) ? mclass_user_id : [],
    ),
  )
  const deletedEnrolments = new Set<number>()
  for (const enrolment of db.enrolments.filter(({ class_id }) => class_id === term.id))
    if (enrolmentsElsewhere.has(enrolment.id)) enrolment.out_time ||= timeText(now)
    else deletedEnrolments.add(enrolment.id)
  removeAll(db.attendances, ({ mclass_user_id }) => deletedEnrolments.has(mclass_user_id))
  removeAll(db.hourChanges, ({ mclass_user_id }) => deletedEnrolments.has(mclass_user_id))
  removeAll(db.enrolments, ({ id }) => deletedEnrolments.has(id))
  removeAll(db.lessonPhotos, ({ class_schedule_id }) => lessonIds.has(class_schedule_id))
  removeAll(db.homework, ({ id }) => lessonIds.has(id))
  removeAll(db.termLessons, ({ id }) => lessonIds.has(id))
  remove(db.termClasses, term)
}
