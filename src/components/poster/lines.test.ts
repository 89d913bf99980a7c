import { expect, test } from 'vitest'
import { breakLines } from './lines'

/** Chinese letters are twice as wide as Latin ones. */
const measure = (text: string) => [...text].reduce((sum, letter) => sum + (/[ -~]/.test(letter) ? 1 : 2), 0)

test.each([
  ['冬日特惠', 8, 1, ['冬日特惠']],
  ['冬日特惠季卡', 8, 2, ['冬日特', '惠季卡']],
  ['冬日特惠季卡立减', 8, 1, ['冬日特…']],
  ['冬日特惠，季卡', 8, 2, ['冬日特', '惠，季卡']],
  ['电话 0574-8888888', 14, 2, ['电话', '0574-8888888']],
  ['杭州市滨江区江畔路八十八号三楼东侧', 32, 2, ['杭州市滨江区江畔路', '八十八号三楼东侧']],
  ['abcdefghij', 4, 3, ['abcd', 'efgh', 'ij']],
  ['周一\n周二', 20, 2, ['周一', '周二']],
  ['', 8, 2, ['']],
])('%j in lines of %i, at most %i', (text, width, most, lines) => {
  expect(breakLines(text, width, most, measure)).toEqual(lines)
})
