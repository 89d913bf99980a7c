import type { Classroom } from './classroom'
import type { CourseCard } from './card-type'
import type { CourseKind, Flag } from './common'
import type { StaffBrief } from './staff'

export interface Course {
  id: number
  appid: number
  venues_id: number
  name: string
  type: CourseKind
  image: string
  color: string
  /** Names joined by commas, at most six. */
  label: string
  difficulty: number
  /** Minutes. */
  duration: number
  galleryful: number
  store_user_id: number
  classroom_id: number
  is_pay: Flag
  price: number
  original_price: number
  abstract: string
  photos_count: number
  create_time: string
}

export interface CourseRow extends Course {
  store_user: StaffBrief | null
  classroom: Pick<Classroom, 'id' | 'name' | 'galleryful'> | null
  card: Pick<CourseCard, 'membership_card_id' | 'type' | 'charge'>[]
  comments_count: number
}
