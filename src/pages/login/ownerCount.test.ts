import { expect, test } from 'vitest'
import { ownerCount } from './ownerCount'

test.each([
  ['counts on from the registered owners', { apply_number: 13000 }, 13008],
  ['takes numeric text', { apply_number: '13000' as unknown as number }, 13008],
  ['has a number of its own where the service tells none', {} as { apply_number: number }, 63613],
  ['has another before the service has answered', undefined, 28000],
])('%s', (_, systemInfo, expected) => {
  expect(ownerCount(systemInfo, 220181107 * 8 + 5)).toBe(expected)
})
