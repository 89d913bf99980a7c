import { expect, test } from 'vitest'
import { anchorOf, posterSize } from './draw'

test.each([
  ['left', 0, 'left'],
  ['right', 750, 'right'],
  ['center', 375, 'center'],
  ['', 100, 'left'],
  ['justify', 100, 'left'],
])('what is aligned %j on a poster 750 wide starts at %i', (align, x, side) => {
  expect(anchorOf({ left: 100, top: 20, align }, 750)).toEqual({ x, y: 20, align: side })
})

test('a template tells its size as numbers or as text, or has the usual one', () => {
  expect(posterSize({ divWidth: '600.5', divHeight: 900 })).toEqual({ width: 600, height: 900 })
  expect(posterSize({ divWidth: '', divHeight: 0 })).toEqual({ width: 750, height: 1330 })
})
