import { expect, test } from 'vitest'
import { course as table } from '@/common/request/tables'
import { openDesk } from '../server/testing'

/** On a Monday at ten. */
const { db, call, day } = openDesk()
const week = (first: number) =>
  db.classSchedules.filter(
    ({ venues_id, start_time }) => venues_id === 1 && start_time >= day(first) && start_time < day(first + 7),
  )
const now = `${day()} 10:00:00`

test('what has begun stays in a cleared week, and what is over or has lost its course is not copied', async () => {
  const begun = week(0).filter(({ start_time }) => start_time <= now)
  expect(begun.length).toBeGreaterThan(0)
  const [gone] = week(-7).filter(({ start_time }) => start_time > day(-5))
  db.courses = db.courses.filter(({ id }) => id !== gone?.course_id)

  await call(table.DeleteWeekClassSchedule, { venues_id: 1, date: day() })
  expect(week(0)).toEqual(begun)

  await call(table.CopyClassSchedule, { venues_id: 1, date: day(-7), force: true })
  const copied = week(0).filter((lesson) => !begun.includes(lesson))
  expect(copied.length).toBeGreaterThan(0)
  expect(copied.filter(({ end_time, course_id }) => end_time <= now || course_id === gone?.course_id)).toEqual([])
})
