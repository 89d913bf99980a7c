import { type Enrolment, HOUR_CHANGES, type HourChangeKind } from '@/records/mclass'
import { type ActionContext, nextId, timeText } from '../core'

/** Sets how many lessons an enrolment has left, and writes that into its log, even if the number stays the same. */
export function changeHours(
  { db, now, staff }: ActionContext,
  enrolment: Enrolment,
  kind: HourChangeKind,
  after: number,
  notice = '',
) {
  db.hourChanges.push({
    id: nextId(db.hourChanges),
    mclass_user_id: enrolment.id,
    operator_type: kind,
    operator_type_text: HOUR_CHANGES[kind],
    class_before: enrolment.balance,
    class_after: after,
    notice,
    store_user_id: staff.id,
    create_time: timeText(now),
  })
  enrolment.balance = after
}
