import type { Paged } from '@/records/common'
import type { PenaltyRow } from '@/records/penalty'
import { entry, named, value, type Id, type ListParams } from '../entry'

export const penalty = {
  List: entry<Paged<PenaltyRow>, ListParams & { venues_id: Id }>({
    method: 'get',
    url: 'penalty',
    route: [named('venues_id')],
  }),
  Cancel: entry<null, { id: Id }>({ method: 'put', url: 'penalty/cancel', route: [value('id')] }),
}
