import { expect, test } from 'vitest'
import { saleCountdown } from './sale-countdown'

const now = new Date('2026-03-05T10:00:00')

test.each([
  ['2026-03-05 11:00:05', '2026-03-09 10:00:00', '01:00:05后开始'],
  ['2026-03-08 10:00:00', '2026-03-09 10:00:00', '3天后开始'],
  ['2026-03-06 10:00:00', '2026-03-09 10:00:00', '1天后开始'],
  ['2026-03-05 10:00:00', '2026-03-05 10:30:00', '00:30:00后结束'],
  ['2026-03-01 10:00:00', '2026-03-06 16:00:00', '1天后结束'],
  [0, 0, '00:00:00后结束'],
  ['0000-00-00 00:00:00', '', '00:00:00后结束'],
])('from %j to %j', (start, end, text) => {
  const left = saleCountdown(start, end, now)
  expect(left.figures.join(':') + left.text).toBe(text)
})
