import type { Handlers } from '../handlers'
import { page } from '../lists'

const industries = [
  { code: 10, name: '瑜伽', en_name: 'Yoga', img: 'pictures/course-1.jpg' },
  { code: 20, name: '普拉提', en_name: 'Pilates', img: 'pictures/course-6.jpg' },
  { code: 30, name: '舞蹈', en_name: 'Dance', img: 'pictures/course-8.jpg' },
  { code: 40, name: '健身', en_name: 'Fitness', img: 'pictures/course-4.jpg' },
]

const series = (kind: string, ...numbers: number[]) => numbers.map((number) => `pictures/${kind}-${number}.jpg`)

/** Default pictures by the beginning of their set's name; the first is what a new record starts with. */
const sets: [name: string, pictures: string[]][] = [
  ['course_private', series('course', 7, 8, 9, 10, 11, 12)],
  ['course_fine', series('course', 4, 5, 6, 10, 11, 12)],
  ['course_mclass', series('course', 10, 11, 12, 1, 2, 3)],
  ['coach_cover', series('coach', 1, 2, 3, 4, 5, 6)],
  ['venues', series('venue', 1, 2, 3)],
  ['class_schedule', series('course', 9, 1, 2, 6, 12)],
  ['offline_event', series('slide', 1, 2, 3)],
  ['group_booking', series('course', 3, 6, 9, 12)],
  ['seckill', ['pictures/card-num.jpg', 'pictures/card-time.jpg', 'pictures/card-stored.jpg', ...series('course', 2, 5)]],
  ['', series('course', 1, 2, 3, 4, 5, 6, 7, 8)],
]

/** Venues themselves are read by `commonVenuesDetail`, which has the same address as `venuesInfo`. */
export const venues: Handlers<'venues'> = {
  List: (params, { db, brand }) =>
    page(
      db.venues.filter(({ appid }) => appid === brand.id),
      params,
    ),

  Industry: () => industries,
  defaultImg: ({ name }) => sets.find(([beginning]) => String(name).startsWith(beginning))?.[1] ?? [],
}
