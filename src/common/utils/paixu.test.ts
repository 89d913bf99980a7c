import { expect, test } from 'vitest'
import { paixu } from './paixu'

test('people stand under the initial of their names, families as they are pronounced', async () => {
  const names = ['单雄', 'amy', '曾淑芬', '😀阿布', '安宁', '139 客户']
  const groups = await paixu(names.map((name) => ({ name, phone: '' })))
  expect(groups.map(({ letter, contacts }) => [letter, contacts.length])).toEqual([
    ['#', 2],
    ['A', 2],
    ['S', 1],
    ['Z', 1],
  ])
})
