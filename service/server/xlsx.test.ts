import { expect, test } from 'vitest'
import { readRows, spreadsheet } from './xlsx'

test('texts stay texts on their way through a file, and other files are told apart', async () => {
  const rows = [
    ['姓名', '金额', '备注'],
    ['陈思雨 <&>', 12.5, '=1+1'],
    ['Mia\u0001', 0, undefined],
  ]
  expect(await readRows(await spreadsheet(rows))).toEqual([
    ['姓名', '金额', '备注'],
    ['陈思雨 <&>', '12.5', '=1+1'],
    ['Mia', '0', ''],
  ])
  expect(await readRows(new TextEncoder().encode('no spreadsheet'))).toBeUndefined()
})
