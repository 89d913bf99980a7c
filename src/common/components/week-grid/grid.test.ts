import { expect, test } from 'vitest'
import { replaceEntry, slotsOf } from './grid'

const lesson = (id: number, start_time: string) => ({ id, start_time, color: '' })
const [early, late, friday] = [
  lesson(1, '2026-03-03 09:00:00'),
  lesson(2, '2026-03-03 09:00:00'),
  lesson(3, '2026-03-06 09:00:00'),
]
const week = { '09:00': { 2: [early, late], 5: [friday] }, '10:00': { 1: [] } }
const drawn = (grid: Parameters<typeof slotsOf>[0]) =>
  slotsOf(grid).map(({ time, rows }) => [time, ...rows.map((row) => row.map((entry) => entry?.id ?? 0))])

test('a time has a row for each class of its fullest day, and none without a class', () => {
  expect(drawn(week)).toEqual([['09:00', [0, 1, 0, 0, 3, 0, 0], [0, 2, 0, 0, 0, 0, 0]]])
})

test('a changed class keeps its place, a deleted one leaves with its row, and a stranger changes nothing', () => {
  const other = { ...early, color: 'red' }
  expect(replaceEntry(week, early, other)['09:00']?.[2]).toEqual([other, late])
  expect(drawn(replaceEntry(replaceEntry(week, early), friday))).toEqual([['09:00', [0, 2, 0, 0, 0, 0, 0]]])
  expect(replaceEntry(week, lesson(9, '2026-03-07 11:00:00'))).toBe(week)
})
