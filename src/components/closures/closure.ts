import { getExcessTime } from '@/common/utils/date'
import type { HolidayForm, VenueHoliday } from '@/records/venue'

export interface ClosureDraft extends Pick<VenueHoliday, 'is_delay' | 'notice'> {
  /** The first and the last moment, "YYYY-MM-DD HH:mm". */
  period: string[]
}

export const blankClosure: ClosureDraft = { is_delay: 0, notice: '', period: [] }

/** Midnight stands for a whole day: the first is sent as its date alone, and the last goes on until its end. */
export function toHolidayForm({ period: [start = '', end = ''], ...draft }: ClosureDraft): HolidayForm {
  return { ...draft, start_time: start.replace(/ 00:00$/, ''), end_time: end.replace(/ 00:00$/, ' 23:59') }
}

/** Cards that were to last longer may not: whoever ticked that should know. */
export function closedText(draft: ClosureDraft) {
  const { is_delay, start_time, end_time } = toHolidayForm(draft)
  return is_delay && getExcessTime(start_time, end_time) <= 1 ? '放假成功。不超过一天，会员卡没有延期' : '放假成功'
}
