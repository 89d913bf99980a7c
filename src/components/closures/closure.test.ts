import { expect, test } from 'vitest'
import { toHolidayForm } from './closure'

test.each([
  ['whole days', ['2026-03-01 00:00', '2026-03-03 00:00'], '2026-03-01', '2026-03-03 23:59'],
  ['hours', ['2026-03-01 09:30', '2026-03-01 18:00'], '2026-03-01 09:30', '2026-03-01 18:00'],
  ['ten in the evening', ['2026-03-01 20:00', '2026-03-01 22:00'], '2026-03-01 20:00', '2026-03-01 22:00'],
])('a closure of %s', (_, period, start_time, end_time) => {
  expect(toHolidayForm({ period, is_delay: 1, notice: '' })).toEqual({ start_time, end_time, is_delay: 1, notice: '' })
})
