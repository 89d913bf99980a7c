import type { Flag } from '@/records/common'
import type { GoodsOrder, MemberOrder, PayState, SeckillOrder } from '@/records/order'
import { dayAt, type Db, type Sample, seconds, timeText } from '../../core'
import { issueCard } from '../../cards/operations'
import { table } from '../table'

declare module '../../core/db' {
  interface MoreRecords {
    /** What people have bought in the members' mall. */
    goodsOrders: GoodsOrder[]
    /** Flash sales of an older kind. */
    seckillOrders: SeckillOrder[]
    /** Places in term classes that were paid online. */
    termOrders: (MemberOrder & { user_id: number })[]
  }
}

/** Of people of the first venue: the first member, the second, and a visitor. */
const sales = table<'buyer' | 'days' | 'card' | 'price' | 'listed' | 'flash' | 'paid'>(`
  buyer | days | card | price | listed | flash | paid
  0 | -64 | 十次卡 | 1080 | 1280 | 0 | 1
  0 | -18 | 私教二十次卡 | 6480 | 7200 | 1 | 1
  0 | -2 | 轻享储值卡 | 600 | 600 | 0 | 0
  1 | -30 | 滨江月卡 | 688 | 880 | 1 | 2
  2 | -4 | 新客三次体验卡 | 99 | 198 | 0 | 1
  2 | -1 | 七天畅练体验卡 | 129 | 258 | 0 | 0
`)

function buyersOf({ members }: Db) {
  const here = members.filter(({ venues_id }) => venues_id === 1)
  return [
    ...here.filter(({ is_membership }) => is_membership).slice(0, 2),
    ...here.filter(({ is_membership }) => !is_membership).slice(0, 1),
  ]
}

export const records: Sample<'goodsOrders' | 'seckillOrders' | 'termOrders'> = {
  goodsOrders: (db, now) =>
    sales.map((sale, index) => {
      const time = dayAt(now, Number(sale.days), 700 + index * 31)
      const images = `pictures/card-${sale.card.includes('储值') ? 'stored' : sale.card.includes('次') ? 'num' : 'time'}.jpg`
      const isPaid = sale.paid === '1'
      return {
        ...{
          id: index + 1,
          venues_id: 1,
          number: `SP${seconds(time.getTime())}${index}`,
          user_id: buyersOf(db)[Number(sale.buyer)]?.id ?? 0,
        },
        ...{ seckill_activity_id: index + 1, is_seckill: Number(sale.flash) as Flag },
        seckill_activity_backup: { name: sale.card, images, line_price: Number(sale.listed), card: { name: sale.card } },
        ...{ pay_price: Number(sale.price), pay_status: Number(sale.paid) as PayState },
        pay_time: isPaid ? seconds(time.getTime()) + 40 : 0,
        create_time: timeText(time),
      }
    }),

  /** Paid, unpaid, and of somebody who has been deleted since. */
  seckillOrders: (db, now) =>
    [1, 0, 1].map((pay_status, index) => {
      const time = dayAt(now, -40 - index, 720)
      const offer = { name: '周年庆十次卡', images: 'pictures/card-num.jpg', line_price: 1280, price: 880 }
      return {
        ...{
          id: index + 1,
          venues_id: 1,
          number: `MS${seconds(time.getTime())}`,
          user_id: index < 2 ? (buyersOf(db)[index]?.id ?? 0) : 0,
        },
        ...{
          seckill_activity_id: 1,
          seckill_activity_backup: JSON.stringify(offer),
          pay_price: 880,
          pay_status: pay_status as Flag,
        },
        pay_time: pay_status ? seconds(time.getTime()) + 25 : 0,
        create_time: timeText(time),
      }
    }),

  termOrders: (db, now) => {
    const [term] = db.termClasses
    const [buyer] = buyersOf(db)
    const sale = { order_id: 1, subscribe_id: 0, order_type: 40, is_seckill: false, pay_status: 1 } as const
    if (!term || !buyer) return []
    const create_time = seconds(dayAt(now, -22, 1150).getTime())
    return [
      { ...sale, user_id: buyer.id, order_info: { image: term.cover, name: term.name }, pay_price: term.money, create_time },
    ]
  },
}

/** A trial card from the mall leaves its holder a visitor; any other card makes a member. */
export function extend(db: Db, now: Date) {
  const visitor = buyersOf(db)[2]
  const type = db.cardTypes.find(({ name }) => name === '新客三次体验卡')
  if (!visitor || !type) return
  const before = { ...visitor }
  const desk = { db, now: dayAt(now, -4, 824), staff: { id: 0 } }
  const sale = { number: '8600970001', venues_id: 1, type: 0, specific_time: 0, limit: 3, gift: 0 } as const
  const card = issueCard(desk, visitor, type, { ...sale, actual_amount: 99, payment_method_id: 2, recommend: '', remark: '' })
  card.channel = 1
  Object.assign(visitor, before)
}
