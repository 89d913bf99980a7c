import { expect, test } from 'vitest'
import { applyKey, type Key } from './keypad'

test.each<[before: string, key: Key, after: string]>([
  ['', '5', '5'],
  ['', '.', '0.'],
  ['0', '7', '7'],
  ['0', '0', '0'],
  ['0', '.', '0.'],
  ['12.5', '.', '12.5'],
  ['12.34', '5', '只能有两位小数!'],
  ['999999', '9', '输入金额不能大于1000000'],
  ['100000', '0', '1000000'],
  ['1000000.0', '1', '输入金额不能大于1000000'],
  ['12.', 'del', '12'],
  ['7', 'del', '0'],
  ['', 'del', ''],
])('"%s" and the key %s give %s', (before, key, after) => {
  expect(Object.values(applyKey(before, key))).toEqual([after])
})
