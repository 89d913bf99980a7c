import { expect, test } from 'vitest'
import { shortSum } from './texts'

test.each([
  [undefined, '0元'],
  ['999.99', '999元'],
  [1000, '1.00千元'],
  [10000.5, '10.00千元'],
  [10001, '1.00万元'],
  [12345, '1.23万元'],
])('%s yuan read %s', (value, text) => {
  const { figure, unit } = shortSum(value)
  expect(figure + unit).toBe(text)
})
