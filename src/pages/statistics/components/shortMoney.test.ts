import { expect, test } from 'vitest'
import { shortMoney } from './shortMoney'

test.each([
  [50, '50'],
  ['50.00', '50'],
  [12.05, '12.05'],
  [999, '999'],
  [1000, '1千'],
  [1500, '1.5千'],
  [10000, '1万'],
  [12345, '1.2万'],
])('%s yuan are %s', (yuan, text) => expect(shortMoney(yuan)).toBe(text))
