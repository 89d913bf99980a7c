import { entry, named, value } from '../entry'

export const seckill = {
  OrderList: entry({ method: 'get', url: 'seckill_order', route: [named('venues_id')] }),
  OrderDetial: entry({ method: 'get', url: 'seckill_order', route: [value('id')] }),
  List: entry({ method: 'get', url: 'seckill_activity', route: [named('venues_id')] }),
  Info: entry({ method: 'get', url: 'seckill_activity', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'seckill_activity' }),
  Edit: entry({ method: 'put', url: 'seckill_activity', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'seckill_activity', route: [value('id')] }),
}
