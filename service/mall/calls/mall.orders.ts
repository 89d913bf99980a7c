import type { Flag } from '@/records/common'
import { byId, type Context, conditionOn, type Handlers, listOf, newestFirst, page, type Params, recordInBrand } from '../../core'
import { canSeePeople } from '../../people/people'
import { reviewRow } from '../../people/reviews'
import { orderRow } from '../orders'

const ordersRight = (is_seckill: unknown) => (Number(is_seckill) ? 's_seckill2_order' : 's_seckill_order')

/** Orders tell who has bought, so they take a right to orders. A single person's can also be read with a right to see members. */
function demandOrders(context: Context, params: Params) {
  const goods = byId(context.db.goods, Number(conditionOn(params, 'seckill_activity_id')))
  const right = ordersRight(goods?.is_seckill ?? conditionOn(params, 'is_seckill'))
  if (!conditionOn(params, 'user_id') || !canSeePeople(context)) context.demandAccess(right)
}

/** One of these rights is enough to open an order. Orders of flash sales are in two lists, each with a right of its own. */
const detailRights = (is_seckill: Flag) => ['s_goods_order_info', ...(is_seckill ? ['s_seckill_order_info'] : [])]

export const mall: Handlers<'mall'> = {
  Order(params, context) {
    demandOrders(context, params)
    const { db } = context
    return listOf(context, params, db.goodsOrders.toReversed(), { show: (order) => orderRow(db, order) })
  },

  OrderDetail({ id, offset, limit }, context) {
    const { db } = context
    const order = recordInBrand(context, db.goodsOrders, id, '订单不存在')
    if (!canSeePeople(context)) context.demandAccess(...detailRights(order.is_seckill))
    const reviews = db.reviews.filter(({ order_id }) => order_id === order.id).sort(newestFirst)
    const { list: comments, count } = page(reviews, { offset, limit }, { show: (review) => reviewRow(db, review) })
    return { ...orderRow(db, order), comments, count }
  },
}
