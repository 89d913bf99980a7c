import { getExcessTime } from '@/common/utils/date'
import type { HolidayForm, VenueHoliday } from '@/records/venue'

export interface ClosureDraft extends Pick<VenueHoliday, 'is_delay' | 'notice'> {
  /** The first and the last moment, "YYYY-MM-DD HH:mm". */
  period: string[]
}

export const blankClosure: ClosureDraft = { is_delay: 0, notice: '', period: [] }

/** A time of 00:00 means the whole day: a start is sent as the date alone, an end as 23:59 of that day. */
export function toHolidayForm({ period: [start = '', end = ''], ...draft }: ClosureDraft): HolidayForm {
  return { ...draft, start_time: start.replace(/ 00:00$/, ''), end_time: end.replace(/ 00:00$/, ' 23:59') }
}

/** Cards are extended only by closures of more than a day: a user who ticked that for a shorter one is told so. */
export function closedText(draft: ClosureDraft) {
  const { is_delay, start_time, end_time } = toHolidayForm(draft)
  return is_delay && getExcessTime(start_time, end_time) <= 1 ? '放假成功。不超过一天，会员卡没有延期' : '放假成功'
}
