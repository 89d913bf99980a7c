import type { Handlers } from '../handlers'
import { page } from '../lists'
import { timeText } from '../sample/dates'
import { whenDue } from '../settle'

/** Venues themselves are read by `commonVenuesDetail`, which has the same address as `venuesInfo`. */
export const venues: Handlers<'venues'> = {
  List: (params, { db, brand }) =>
    page(
      db.venues.filter(({ appid }) => appid === brand.id),
      params,
    ),

  Industry: () =>
    [
      [10, '瑜伽', 'Yoga', 1],
      [20, '普拉提', 'Pilates', 6],
      [30, '舞蹈', 'Dance', 8],
      [40, '健身', 'Fitness', 4],
    ].map(([code, name, en_name, picture]) => ({ code, name, en_name, img: `pictures/course-${picture}.jpg` })),
}

/** Closures begin and end by themselves. */
whenDue(({ holidays }, now) => {
  const time = timeText(now)
  for (const holiday of holidays) {
    if (holiday.status < 2) holiday.status = time > holiday.end_time ? 2 : time >= holiday.start_time ? 1 : 0
  }
})
