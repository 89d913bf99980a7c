import type { Flag, Paged } from '@/records/common'
import type { BenchLesson, TermLessonBatch, TermLessonForm, TermLessonRow } from '@/records/mclass'
import { entry, named, value, type Id, type ListParams } from '../entry'

export const mclassSchedule = {
  /** A week: start times, below each of them the weekdays "1" to "7", and on each the lessons that begin then. */
  List: entry<{ list: Record<string, Record<string, TermLessonRow[]>> }, { venues_id: Id; currentWeek?: number }>({
    method: 'get',
    url: 'mclass/schedule',
  }),
  Add: entry<TermLessonRow[], TermLessonBatch>({ method: 'post', url: 'mclass/schedule' }),
  EditInfo: entry<null, TermLessonForm>({ method: 'put', url: 'mclass/schedule', route: [value('id')] }),
  Info: entry<TermLessonRow, { id: Id }>({ method: 'get', url: 'mclass/schedule', route: [value('id')] }),
  Delete: entry<null, { id: Id }>({ method: 'delete', url: 'mclass/schedule', route: [value('id')] }),
  /** `date` is the Monday of the week. */
  Clear: entry<null, { date: string; venues_id: Id }>({ method: 'post', url: 'mclass/schedule/clear', route: [named('date')] }),
  /** The lessons of a class: 0 to come, 1 over. `q` is part of the course's name. */
  Record: entry<Paged<BenchLesson>, ListParams & { type: Flag; grade_id: Id; q?: string }>({
    method: 'get',
    url: 'mclass/schedule/record/',
    route: [value('type'), named('grade_id')],
  }),
}
