import type { PointsChange } from '@/records/points'
import { dayAt, type Db, type Sample, timeText } from '../../core'
import { changePoints } from '../../people/points'

declare module '../../core/db' {
  interface MoreRecords {
    pointsChanges: PointsChange[]
  }
}

export const records: Sample<'pointsChanges'> = {
  /** What was earned by coming to class. */
  pointsChanges: ({ bookings }) =>
    bookings
      .filter(({ integral }) => integral)
      .map(({ user_id, integral, sign_time }, index) => ({
        id: index + 1,
        user_id,
        type: '上课签到',
        change_integral: integral,
        remark: '',
        update_time: timeText(sign_time * 1000),
      })),
}

export function extend(db: Db, now: Date) {
  const members = db.members.filter(({ is_membership }) => is_membership)
  for (const [index, member] of members.entries()) {
    if (index % 4 === 0) changePoints(db, member, 50, '增加积分', dayAt(now, -20 - (index % 9), 640), '推荐好友办卡')
    if (index % 8 === 0) changePoints(db, member, -30, '扣减积分', dayAt(now, -3 - (index % 5), 1010), '兑换瑜伽垫收纳袋')
  }
}
