import { expect, test } from 'vitest'
import { addCommas, moneyTurn } from './money'

test.each([
  [moneyTurn(999), '999'],
  [moneyTurn('100.05'), '100.05'],
  [moneyTurn(-5000), '-5000'],
  [moneyTurn(1000), '1千'],
  [moneyTurn(1500), '1.5千'],
  [moneyTurn(100000), '10万'],
  [moneyTurn(120500, 'cn', 2), '12.05万'],
  [moneyTurn(25000, 'en'), '2.5w'],
  [addCommas(9876543.2), '9,876,543.20'],
  [addCommas('-1234.5', 0), '-1,235'],
  [addCommas(undefined), '--'],
])('%s', (text, expected) => expect(text).toBe(expected))
