import { api } from '@/common/request/http.api'
import { getQueryParams } from '@/common/utils/query'
import type { Goods } from '@/records/goods'

/** Items of the mall that were chosen earlier, wherever in its list they stand. Those deleted since are left out. */
export async function chosenGoods(ids: readonly number[]): Promise<Goods[]> {
  if (!ids.length) return []
  const query = getQueryParams([{ field: 'id', type: 'in', key: ids }])
  return (await api.mallList({ query, offset: 0, limit: ids.length })).data.list
}
