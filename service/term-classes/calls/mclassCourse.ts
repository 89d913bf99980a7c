import { type Handlers, listOf } from '../../core'
import { courseRow } from '../../bookings/rows'

export const mclassCourse: Handlers<'mclassCourse'> = {
  List: (params, context) => listOf(context, params, context.db.termCourses, { show: (course) => courseRow(context.db, course) }),
}
