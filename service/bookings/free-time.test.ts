import { expect, test } from 'vitest'
import { CardKind, CourseKind } from '@/records/common'
import { CardState } from '@/records/member-card'
import { createDb } from '../sample/create'
import { book, cancel, type Actor } from './bookings'
import { freeTimeClass, slotsOf } from './free-time'

const now = new Date('2026-03-09T14:10:00')
const [today, tomorrow] = ['2026-03-09', '2026-03-10']
const desk: Actor = { channel: 'STORE', name: '前台', staff: 3 }

/** A coach who is free but for a rest from 16:00 to 17:00, and a class and a term class from 19:00 to 20:00. */
function studio() {
  const db = createDb(now)
  const [venue] = db.venues
  const course = db.courses.find(({ type, duration }) => type === CourseKind.private && duration === 60)
  const lesson = db.classSchedules.find(({ auto_cancel }) => !auto_cancel)
  const termLesson = db.termLessons.find(({ auto_cancel }) => !auto_cancel)
  const card = db.memberCards.find(({ card_type }) => card_type === CardKind.count)
  if (!venue || !course || !lesson || !termLesson || !card) throw new Error('the sample lacks them')
  const day = [
    { title: '工作时间', start_time: '08:00', end_time: '21:30', is_work: 1 as const },
    { title: '休息', start_time: '16:00', end_time: '17:00', is_work: 1 as const },
    // Half filled in, and the wrong way round: neither counts.
    { title: '休息', start_time: '', end_time: '15:30', is_work: 1 as const },
    { title: '休息', start_time: '21:00', end_time: '15:00', is_work: 1 as const },
  ]
  db.timeQuantums = [{ store_user_id: 2, venues_id: venue.id, time_quantum: { 1: day, 2: day }, update_time: '' }]
  db.classSchedules = [{ ...lesson, store_user_id: 2, start_time: `${today} 19:00:00`, duration: 30 }]
  db.termLessons = [{ ...termLesson, store_user_id: 2, start_time: `${today} 19:30:00`, duration: 30 }]
  db.holidays = []
  db.bookings = []
  db.courseCards = [{ course_id: course.id, membership_card_id: card.membership_card_id, type: 1, charge: 1 }]
  db.memberCards = [
    { ...card, id: 1, user_id: 1, limit: 5, status_id: CardState.normal, valid_time: '2027-01-01', delete_time: 0 },
  ]

  const freeTimes = (date: string) =>
    slotsOf(db, venue, 2, date, course, now).flatMap(({ start, status }) => (status ? start : []))
  const bookAt = (start: string) => {
    const request = { user_id: 1, user_membership_card_id: 1, subscribe_number: 1, remark: '', is_queue: false, force: false }
    return book(db, freeTimeClass(db, venue, 2, course, start, now), request, desk, now)
  }
  return { db, freeTimes, bookAt }
}

test('a class fits between what the coach does, up to its start', () => {
  const { db, freeTimes } = studio()
  expect(freeTimes(today)).toEqual(['14:30', '15:00', '17:00', '17:30', '18:00', '20:00', '20:30'])
  expect(freeTimes('2026-03-11')).toEqual([])

  const rule = db.bookingRules.find(({ name }) => name === 'private_subscribe')
  if (rule) rule.content = JSON.stringify({ ...JSON.parse(rule.content), after_rest: 15 })
  expect(freeTimes(today)).toEqual(['14:30', '15:00', '17:00', '17:30', '20:30'])
})

test('a free time is booked once, paid once, and free again when cancelled', () => {
  const { db, freeTimes, bookAt } = studio()
  const all = freeTimes(tomorrow)
  bookAt(`${tomorrow} 10:00`)
  expect(() => bookAt(`${tomorrow} 10:00`)).toThrow('不可预约')
  expect(() => bookAt(`${tomorrow} 10:30`)).toThrow('不可预约')
  bookAt(`${tomorrow} 11:00`)
  expect(db.memberCards[0]?.limit).toBe(3)
  for (const booking of db.bookings) cancel(db, booking, desk, now)
  expect([db.memberCards[0]?.limit, freeTimes(tomorrow)]).toEqual([5, all])
})
