import type { CourseRow } from './course'
import type { StaffBrief } from './staff'

/** What a coach earns for a lesson of a course, in yuan. */
export interface ClassFee {
  id: number
  venues_id: number
  course_id: number
  store_user_id: number
  fee: number
}

export interface CourseFees extends CourseRow {
  class_fee: (ClassFee & { store_user: StaffBrief | null })[]
}
