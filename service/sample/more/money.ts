import { exact } from '@/common/utils/money'
import { MONEY_KINDS, WITHDRAWN, type MoneyKind, type MoneyRecord, type PaidOrder } from '@/records/wallet'
import { dayAt, type Sample, seconds, timeText } from '../../core'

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

const changes: [day: number, kind: MoneyKind, money: number][] = [
  [0, 40, 68],
  [-1, 10, 1080],
  [-1, 40, 68],
  [-2, WITHDRAWN, 500],
  [-4, 60, 699],
  [-9, 50, 128],
  [-20, WITHDRAWN, 300],
  [-33, 20, 1200],
]

export const records: Sample<'moneyRecords' | 'payoutAccounts'> = {
  payoutAccounts: () => [],

  moneyRecords(db, now) {
    let balance = db.brands.find(({ id }) => id === 1001)?.balance ?? 0
    const booking = db.bookings.find(
      ({ venues_id, status, class_schedule_id }) => venues_id === 1 && status === 1 && class_schedule_id,
    )
    const people = db.members
      .filter(({ venues_id, phone }) => venues_id === 1 && phone)
      .map(({ real_name, nickname, phone }) => ({ real_name, nickname, phone }))
    return changes.map(([day, kind, money], index) => {
      const time = dayAt(now, day, 550 - index * 7)
      const money_after = balance
      balance = exact(kind === WITHDRAWN ? balance + money : balance - money)
      const number = `P${time.getTime()}`
      const paid: PaidOrder | undefined =
        kind === 10
          ? {
              id: index + 1,
              number,
              pay_time: seconds(time.getTime()),
              seckill_activity: { name: '冬日暖身季', card: { name: '十次卡' } },
            }
          : kind === 40 && booking
            ? {
                number,
                type: booking.type,
                course: { name: db.courses.find(({ id }) => id === booking.course_id)?.name ?? '' },
                class_schedule_id: booking.class_schedule_id,
                class_schedule: { delete_time: 0 },
                subscribe_number: booking.subscribe_number,
                course_subscribe: { create_time: booking.create_time, subscribe_time: booking.subscribe_time },
              }
            : undefined
      return {
        ...{ id: changes.length - index, appid: 1001, operation_type: kind, operation_type_text: MONEY_KINDS[kind] },
        ...{ money, money_before: balance, money_after, create_time: timeText(Math.min(time.getTime(), now.getTime())) },
        ...(kind === WITHDRAWN && { order: { status: index > 4 ? 1 : 0 } }),
        ...(paid && { order_info: { ...paid, user: people[index % people.length] } }),
      }
    })
  },
}
