import { expect, test } from 'vitest'
import { captureScale } from './capture'

test.each([
  [1250, 4, 4],
  [1300, 4, 3.8],
  [1300, 3, 3],
  [2000, 3, 2.5],
  [3400, 4, 1.5],
  [4000, 4, 1.5],
])('a page %i px high, with a scale of %i at most, is drawn at %f', (height, maxScale, scale) =>
  expect(captureScale(height, maxScale)).toBe(scale),
)
