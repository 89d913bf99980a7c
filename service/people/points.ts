import type { Member } from '@/records/member'
import { type Db, nextId, timeText } from '../core'

/** Gives a member points, or takes some, and says what for. */
export function changePoints(db: Db, member: Member, change_integral: number, type: string, now: Date, remark = '') {
  if (!change_integral) return
  member.integral += change_integral
  const id = nextId(db.pointsChanges)
  db.pointsChanges.push({ id, user_id: member.id, type, change_integral, remark, update_time: timeText(now) })
}
