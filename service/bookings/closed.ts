import type { ClassSchedule } from '@/records/class-schedule'
import type { Db } from '../core'

type Times = Pick<ClassSchedule, 'venues_id' | 'start_time' | 'end_time'>

/** The closure of the venue at these times, if any. A cancelled one lasted until it was cancelled, or never began. */
export const closureAt = (db: Db, { venues_id, start_time, end_time }: Times) =>
  db.holidays.find((closure) => {
    const until = closure.cancel_time || closure.end_time
    const hasBegun = closure.start_time < until
    return closure.venues_id === venues_id && hasBegun && closure.start_time < end_time && until > start_time
  })

export const isVenueClosed = (db: Db, times: Times) => !!closureAt(db, times)
