import { exact } from '@/common/utils/money'
import { MONEY_KINDS, WITHDRAWN, type MoneyKind, type MoneyRecord, type PaidOrder } from '@/records/wallet'
import { byId, dayAt, type Db, MINUTE, type Sample, timeText } from '../../core'
import { paidPlace } from '../../campaigns/events'
import { paidTeam } from '../../campaigns/group-buys'
import { paidOrder } from '../../mall/orders'

interface StoredMoney extends MoneyRecord {
  appid: number
  order_info?: PaidOrder
}

declare module '../../core/db' {
  interface MoreRecords {
    /** Newest first. */
    moneyRecords: StoredMoney[]
    /** Where a brand's money is paid out to, by owner. */
    payoutAccounts: { appid: number; staff: number; openid: string; nickname: string }[]
  }
}

interface Change {
  time: number
  kind: MoneyKind
  money: number
  order_info?: PaidOrder
}

/** Beside what the records tell below. */
const others: [day: number, kind: MoneyKind, money: number][] = [
  [0, 40, 68],
  [-1, 40, 68],
  [-2, WITHDRAWN, 500],
  [-20, WITHDRAWN, 300],
  [-33, 20, 1200],
]
/** The most that an owner can take out at once. */
const PAYOUT = 500

const timeOf = (text: string) => new Date(text.replace(' ', 'T')).getTime()

/** What members have paid in the mall, in teams and for events. */
function sold(db: Db): Change[] {
  const orders = db.goodsOrders.filter(({ pay_status }) => pay_status === 1)
  return [
    ...orders.map((order): Change => {
      return { time: order.pay_time * 1000, kind: 10, money: order.pay_price, order_info: paidOrder(db, order) }
    }),
    ...db.teams.flatMap((team) => {
      const activity = byId(db.groupBuys, team.activity_id)
      return team.member.map(({ user_id, create_time, price }): Change => {
        const order_info = activity ? paidTeam(db, activity, team, user_id) : undefined
        return { time: timeOf(create_time), kind: 60, money: price, order_info }
      })
    }),
    ...db.registrants.flatMap((registrant): Change[] => {
      const event = byId(db.events, registrant.event_id)
      if (!registrant.pay_time || !event) return []
      const order_info = paidPlace(db, event, registrant)
      return [{ time: timeOf(registrant.pay_time), kind: 50, money: registrant.fee, order_info }]
    }),
  ]
}

function booked(db: Db, number: string): PaidOrder | undefined {
  const booking = db.bookings.find(
    ({ venues_id, status, class_schedule_id }) => venues_id === 1 && status === 1 && class_schedule_id,
  )
  const person = booking && byId(db.members, booking.user_id)
  if (!booking || !person) return
  const { type, course_id, class_schedule_id, subscribe_number, create_time, subscribe_time } = booking
  const { real_name, nickname, phone } = person
  return {
    number,
    type,
    course: { name: byId(db.courses, course_id)?.name ?? '' },
    class_schedule_id,
    class_schedule: { delete_time: 0 },
    subscribe_number,
    course_subscribe: { create_time, subscribe_time },
    user: { real_name, nickname, phone },
  }
}

export const records: Sample<'moneyRecords' | 'payoutAccounts'> = {
  payoutAccounts: () => [],

  /** Told backwards from what the wallet holds; before more was taken in than that, the owner had taken some out. */
  moneyRecords(db, now) {
    const known = others.map(([day, kind, money], index): Change => {
      const time = Math.min(dayAt(now, day, 550 - index * 7).getTime(), now.getTime())
      return { time, kind, money, order_info: kind === 40 ? booked(db, `P${time}`) : undefined }
    })
    let balance = byId(db.brands, 1001)?.balance ?? 0
    const told: Omit<MoneyRecord & { order_info?: PaidOrder }, 'id'>[] = []
    const tell = ({ time, kind, money, order_info }: Change) => {
      const money_after = balance
      balance = exact(kind === WITHDRAWN ? balance + money : balance - money)
      const isNewest = !told.some(({ order }) => order)
      told.push({
        operation_type: kind,
        operation_type_text: MONEY_KINDS[kind],
        money,
        money_before: balance,
        money_after,
        create_time: timeText(time),
        ...(kind === WITHDRAWN && { order: { status: isNewest ? 0 : 1 } }),
        ...(order_info && { order_info }),
      })
    }
    for (const change of [...sold(db), ...known].sort((one, other) => other.time - one.time)) {
      const missing = change.kind === WITHDRAWN ? 0 : Math.ceil((change.money - balance) / PAYOUT)
      for (let left = missing; left > 0; left--) tell({ time: change.time + left * MINUTE, kind: WITHDRAWN, money: PAYOUT })
      tell(change)
    }
    return told.map((record, index) => ({ id: told.length - index, appid: 1001, ...record }))
  },
}
