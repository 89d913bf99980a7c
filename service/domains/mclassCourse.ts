import type { Handlers } from '../handlers'
import { listOf } from '../rights'
import { courseRow } from '../rows'

export const mclassCourse: Handlers<'mclassCourse'> = {
  List: (params, context) => listOf(context, params, context.db.termCourses, { show: (course) => courseRow(context.db, course) }),
}
