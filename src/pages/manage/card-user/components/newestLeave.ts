import { leaveSummary } from '@/common/cards/leave'
import { CARD_OPERATIONS, type MemberCardRow } from '@/records/member-card'
import { newestChange } from './newestChange'

/** First and last day of the card's newest leave, empty without one, and how they read. */
export async function newestLeave({ id }: MemberCardRow) {
  const leave = await newestChange(id, CARD_OPERATIONS.leave.code)
  const [first = '', last = ''] = [leave?.start_time, leave?.end_time].map((day) => day?.slice(0, 10))
  return { first, last, text: leave ? leaveSummary(leave) : '无请假记录' }
}
