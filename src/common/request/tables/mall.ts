import { entry, value } from '../entry'

export const mall = {
  Order: entry({ method: 'get', url: 'goods/order', version: 2 }),
  OrderDetail: entry({ method: 'get', url: 'goods/order', route: [value('id')], version: 2 }),
  List: entry({ method: 'get', url: 'goods', version: 2 }),
  Add: entry({ method: 'post', url: 'goods', version: 2 }),
  Del: entry({ method: 'delete', url: 'goods', route: [value('id')], version: 2 }),
  Put: entry({ method: 'put', url: 'goods', route: [value('id')], version: 2 }),
  GoodsDetail: entry({ method: 'get', url: 'goods', route: [value('id')], version: 2 }),
}
