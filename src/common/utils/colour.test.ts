import { expect, test } from 'vitest'
import { readColour } from './colour'

test.each([
  ['#FFFFFF', [255, 255, 255]],
  ['#0bc', [0, 187, 204]],
  ['rgb(74, 70, 54)', [74, 70, 54]],
  ['rgba(1,2,3,0.5)', [1, 2, 3]],
  ['0,187,204,1', [0, 187, 204]],
  [undefined, [0, 0, 0]],
])('%j', (text, parts) => {
  expect(readColour(text)).toEqual(parts)
})
