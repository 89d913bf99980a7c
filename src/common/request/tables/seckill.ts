import type { SeckillOrderRow } from '@/records/order'
import { entry, named, value, type Id } from '../entry'

export const seckill = {
  OrderList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'seckill_order', route: [named('venues_id')] }),
  OrderDetial: entry<SeckillOrderRow, { id: Id }>({ method: 'get', url: 'seckill_order', route: [value('id')] }),
  List: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'seckill_activity', route: [named('venues_id')] }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'seckill_activity', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'seckill_activity' }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'seckill_activity', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'seckill_activity', route: [value('id')] }),
}
