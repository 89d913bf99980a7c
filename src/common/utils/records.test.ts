import { expect, test } from 'vitest'
import { deepDataNull, getIndex, getProperty, objKeySort } from './records'

test('deleted nested records get placeholders, in copies', () => {
  const coach = { real_name: '林老师', sex: 1, avatar: 'lin.png' }
  const rows = [{ id: 1, course: null, store_user: coach }]
  const [row] = deepDataNull(rows)
  expect(row).toEqual({ id: 1, store_user: coach, course: { name: '课程已删除', image: '' }, classroom: { name: '未知教室' } })
  expect(rows[0]?.course).toBeNull()

  const own = deepDataNull(
    { course: null as { name: string } | null },
    { course: { name: '课程已被删除' }, classroom: { name: '' } },
  )
  expect(own).toEqual({ course: { name: '课程已被删除' } })
})

test.each([
  [{ card: { type: 0 } }, 'card.type', 0],
  [{ card: null }, 'card.type', undefined],
  [{ card: { type: null } }, 'card.type.id', null],
  [{ name: '次卡' }, 'name', '次卡'],
  [null, 'name', undefined],
  [{ name: '次卡' }, '', ''],
])('%j at "%s" is %j', (record, path, value) => expect(getProperty(record, path)).toBe(value))

test('times come out in order', () => {
  expect(Object.keys(objKeySort({ '18:30': 1, '07:00': 2, '09:15': 3 }))).toEqual(['07:00', '09:15', '18:30'])
})

test('a picker begins at the last entry of an id, or at the top', () => {
  const list = [{ id: 5 }, { id: 5 }, { id: 7 }]
  expect([getIndex('5', list), getIndex(9, list)]).toEqual([1, 0])
})
