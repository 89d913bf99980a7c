import type { Paged } from '@/records/common'
import type { PointsChange } from '@/records/points'
import { entry, value, type Id, type ListParams } from '../entry'

export const integral = {
  /** Newest first; `query` names the member. */
  List: entry<Paged<PointsChange>, ListParams>({ method: 'get', url: 'integral' }),
  /** `change_type` 1 adds, 2 deducts. */
  Change: entry<null, { id: Id; change_integral: number | string; change_type: 1 | 2; remark: string }>({
    method: 'put',
    url: 'integral/change',
    route: [value('id')],
  }),
}
