import type { Paged } from '@/records/common'
import type { Goods } from '@/records/goods'
import type { GoodsOrderRow } from '@/records/order'
import { entry, value, type Id, type ListParams } from '../entry'

export const mall = {
  Order: entry<Paged<GoodsOrderRow>, ListParams & { venues_id?: Id }>({ method: 'get', url: 'goods/order', version: 2 }),
  OrderDetail: entry<unknown, { id: Id }>({ method: 'get', url: 'goods/order', route: [value('id')], version: 2 }),
  List: entry<Paged<Goods>, ListParams>({ method: 'get', url: 'goods', version: 2 }),
  Add: entry({ method: 'post', url: 'goods', version: 2 }),
  Del: entry<unknown, { id: Id }>({ method: 'delete', url: 'goods', route: [value('id')], version: 2 }),
  Put: entry<unknown, { id: Id }>({ method: 'put', url: 'goods', route: [value('id')], version: 2 }),
  GoodsDetail: entry<unknown, { id: Id }>({ method: 'get', url: 'goods', route: [value('id')], version: 2 }),
}
