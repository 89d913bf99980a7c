import { api } from '@/common/request/http.api'
import { dayjs } from '@/common/utils/dayjs'
import { getQueryParams } from '@/common/utils/query'
import type { Goods } from '@/records/goods'

/** Gives the mall's items with these ids, without those that have been deleted. */
export async function fetchGoods(ids: readonly number[]): Promise<Goods[]> {
  if (!ids.length) return []
  const query = getQueryParams([{ field: 'id', type: 'in', key: ids }])
  return (await api.mallList({ query, offset: 0, limit: ids.length })).data.list
}

/** Why members can't buy an item at present; empty when they can. */
export function whyHidden({ is_hidden, is_seckill, end_time }: Goods) {
  if (is_hidden) return '已下架'
  const hasEnded = !dayjs(end_time).isAfter(dayjs())
  return is_seckill && hasEnded ? '已结束' : ''
}
