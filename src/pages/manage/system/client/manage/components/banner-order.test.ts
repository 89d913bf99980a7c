import { expect, test } from 'vitest'
import { sortNumbersFor } from './banner-order'

/** A letter is one of the venue's own pictures, a number the weight of one of the whole brand. */
test.each([
  ['ABC', [2, 1, 0]],
  ['AB1', [3, 2]],
  ['A5B', [6, 0]],
  ['A55B', [6, 0]],
  ['1A', [0]],
  ['1AB', undefined],
  ['5A4', undefined],
])('%s', (order, weights) => {
  const pictures = [...order].map((mark, id) => ({ id, src: '', venues_id: Number(mark) ? -1 : 1, weigh: Number(mark) || 7 }))
  expect(sortNumbersFor(pictures, ({ venues_id }) => venues_id === 1)?.map(({ weigh }) => weigh)).toEqual(weights)
})
