import { getExcessTime } from '@/common/utils/date'
import { CARD_STATE } from '@/records/member-card'
import type { HolidayForm, Venue, VenueHoliday } from '@/records/venue'
import { byId, type Db, nextId, Refusal, timeText, whenDue } from '../core'
import { isClosed } from './bookings'
import { moveExpiry } from '../cards/cards'

interface Desk {
  db: Db
  now: Date
  staff: { id: number }
}

/** Days by which a closure puts cards off: none when it lasts a day or less, and the last one counts as a whole. */
function daysOff(start: string, end: string) {
  const days = getExcessTime(start, end)
  return days > 1 ? days : 0
}

/** Closes all of the venues, or none. */
export function closeVenues(desk: Desk, venues: Venue[], form: HolidayForm) {
  const closed = venues.find(({ id }) => isClosed(desk.db, { ...form, venues_id: id }))
  if (closed) throw new Refusal(`${closed.name}在该时段已设置放假`)
  for (const venue of venues) close(desk, venue, form)
}

/** With `is_delay` the cards that the venue has issued, and that can be used, last longer. */
function close({ db, now, staff }: Desk, venue: Venue, form: HolidayForm) {
  const days = form.is_delay ? daysOff(form.start_time, form.end_time) : 0
  const cards = db.memberCards.filter(
    (card) => days && card.venues_id === venue.id && card.status_id === CARD_STATE.normal && !card.delete_time,
  )
  db.holidays.push({
    ...form,
    id: nextId(db.holidays),
    venues_id: venue.id,
    store_user_id: staff.id,
    create_time: timeText(now),
    cancel_time: '',
    status: 0,
    delay_card_id: cards.map(({ id }) => id),
  })
  for (const card of cards) moveExpiry(db, card, days, `场馆放假，顺延${days}天`, now, staff.id)
}

/** The closure has lasted until now: the days that cards were given beyond that are taken back. */
export function cancelClosure({ db, now, staff }: Desk, closure: VenueHoliday) {
  if (closure.status > 1) throw new Refusal(closure.status === 3 ? '该放假已取消' : '该放假已结束')
  const cancel_time = timeText(now)
  const days = daysOff(closure.start_time, closure.end_time) - daysOff(closure.start_time, cancel_time)
  for (const id of days ? closure.delay_card_id : []) {
    const card = byId(db.memberCards, id)
    if (card) moveExpiry(db, card, -days, `取消场馆放假，扣减${days}天`, now, staff.id)
  }
  Object.assign(closure, { status: 3, cancel_time })
}

/** Closures begin and end by themselves. */
whenDue(({ holidays }, now) => {
  const time = timeText(now)
  for (const holiday of holidays) {
    if (holiday.status < 2) holiday.status = time > holiday.end_time ? 2 : time >= holiday.start_time ? 1 : 0
  }
})
