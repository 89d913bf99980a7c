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
