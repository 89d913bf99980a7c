import type { Paged } from '@/records/common'
import type { CourseRow } from '@/records/course'
import { entry, value, type Id, type ListParams } from '../entry'

export const mclassCourse = {
  List: entry<Paged<CourseRow>, ListParams & { venues_id?: Id }>({ method: 'get', url: 'mclass/course' }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'mclass/course', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'mclass/course' }),
  EditInfo: entry<unknown, { id: Id }>({ method: 'put', url: 'mclass/course', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'mclass/course', route: [value('id')] }),
}
