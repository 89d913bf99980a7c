import type { Handlers } from '../handlers'
import { page } from '../lists'
import { listOf, recordOf, venueOf } from '../rights'
import { courseRow } from '../rows'

export const course: Handlers<'course'> = {
  Info: ({ class_id }, context) => courseRow(context.db, recordOf(context, context.db.courses, class_id, '课程不存在')),

  List: (params, context) => listOf(context, params, context.db.courses, { show: (course) => courseRow(context.db, course) }),

  /** Everybody who works or worked at the venue; `type` 0 teaches groups, 1 in private. */
  Coach({ venues_id, type, ...params }, context) {
    const { db } = context
    const venue = venueOf(context, venues_id)
    const rows = db.staff.flatMap((person) => {
      const jobs = db.employments.filter((job) => job.store_user_id === person.id && job.venues_id === venue.id)
      const job = jobs.find(({ state }) => state) ?? jobs[0]
      if (!job && !(person.is_super && person.appid === venue.appid)) return []
      if ((String(type) === '0' && !person.is_group) || (String(type) === '1' && !person.is_private)) return []
      return [{ ...person, role_info: { state: job?.state ?? 1, part_time: job?.part_time ?? 0 } }]
    })
    return page(rows, params)
  },
}
