import type { Paged } from '@/records/common'
import type { PosterCategory } from '@/records/poster'
import { entry, type ListParams } from '../entry'

export const category = {
  List: entry<Paged<PosterCategory>, ListParams>({ method: 'get', url: 'category' }),
}
