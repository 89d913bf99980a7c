import type { Classroom } from './classroom'
import type { CourseKind, Flag } from './common'
import type { Course } from './course'
import type { StaffBrief } from './staff'

/** One class at one time (`class_schedule`). */
export interface ClassSchedule {
  id: number
  venues_id: number
  /** The course's kind, kept here because the course can be deleted. */
  type: CourseKind
  course_id: number
  store_user_id: number
  classroom_id: number
  start_time: string
  end_time: string
  duration: number
  galleryful: number
  difficulty: number
  color: string
  /** Fewest members: 0 no rule, 1 the two figures below, 2 the venue's rule. */
  is_check: 0 | 1 | 2
  lower_limit: number
  check_time: number
  /** 0 off, 1 own prices, 2 the course's. */
  is_pay: 0 | 1 | 2
  price: number
  original_price: number
  /** 0 while the class takes place, 1 cancelled for want of members, 2 cancelled by staff. */
  auto_cancel: 0 | 1 | 2
  /** `is_stop`: the class takes no more bookings. */
  ext: { is_stop: Flag }
  create_time: string
}

export interface ClassScheduleRow extends ClassSchedule {
  course: Pick<Course, 'id' | 'name' | 'type' | 'image' | 'is_pay' | 'price' | 'original_price'> | null
  store_user: StaffBrief | null
  classroom: Pick<Classroom, 'id' | 'name'> | null
  /** The class is over: 1, true or "true"; anything else means no. */
  overdue: Flag | boolean | 'true' | ''
  total_sign_in: number
  total_valid: number
  queue_total: number
}

/** One class with its totals, as its bookings page reads it. */
export interface ClassScheduleInfo extends ClassScheduleRow {
  /** 1 when members may wait for a place. */
  allow_queue: Flag
}
