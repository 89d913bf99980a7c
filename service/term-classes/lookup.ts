import type { Attendance, Enrolment } from '@/records/mclass'
import type { MemberBrief } from '@/records/member'
import { briefOf, type Db, groupBy } from '../core'

/** Gives a function that finds the items with a certain id. The items are grouped only once, at its first call. */
function groupOnDemand<Item>(items: Item[], key: (item: Item) => number) {
  let groups: Map<number, Item[]> | undefined
  return (id: number): readonly Item[] => {
    groups ??= groupBy(items, key)
    return groups.get(id) ?? []
  }
}

export interface TermClassLookup {
  /** Null once the person is deleted. */
  person(id: number): MemberBrief | null
  /** A list of one, or an empty one once the enrolment is deleted. */
  enrolment(id: number): readonly Enrolment[]
  enrolmentsInClass(id: number): readonly Enrolment[]
  attendancesAtLesson(id: number): readonly Attendance[]
  attendancesOfEnrolment(id: number): readonly Attendance[]
}

/** Finds people, enrolments and attendances by id. A call creates it once, and not for each row: that would be slow. */
export function createLookup({ members, enrolments, attendances }: Db): TermClassLookup {
  const people = groupOnDemand(members, ({ id }) => id)
  return {
    person: (id) => people(id).map(briefOf)[0] ?? null,
    enrolment: groupOnDemand(enrolments, ({ id }) => id),
    enrolmentsInClass: groupOnDemand(enrolments, ({ class_id }) => class_id),
    attendancesAtLesson: groupOnDemand(attendances, ({ class_schedule_id }) => class_schedule_id),
    attendancesOfEnrolment: groupOnDemand(attendances, ({ mclass_user_id }) => mclass_user_id),
  }
}
