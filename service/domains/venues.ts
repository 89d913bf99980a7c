import type { Handlers } from '../handlers'
import { page } from '../lists'
import { timeText } from '../sample/dates'
import { whenDue } from '../settle'

const industries = [
  { code: 10, name: '瑜伽', en_name: 'Yoga', img: 'pictures/course-1.jpg' },
  { code: 20, name: '普拉提', en_name: 'Pilates', img: 'pictures/course-6.jpg' },
  { code: 30, name: '舞蹈', en_name: 'Dance', img: 'pictures/course-8.jpg' },
  { code: 40, name: '健身', en_name: 'Fitness', img: 'pictures/course-4.jpg' },
]

/** Venues themselves are read by `commonVenuesDetail`, which has the same address as `venuesInfo`. */
export const venues: Handlers<'venues'> = {
  List: (params, { db, brand }) =>
    page(
      db.venues.filter(({ appid }) => appid === brand.id),
      params,
    ),

  Industry: () => industries,
}

/** Closures begin and end by themselves. */
whenDue(({ holidays }, now) => {
  const time = timeText(now)
  for (const holiday of holidays) {
    if (holiday.status < 2) holiday.status = time > holiday.end_time ? 2 : time >= holiday.start_time ? 1 : 0
  }
})
