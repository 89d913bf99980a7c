import { expect, test } from 'vitest'
import { isFound, page } from './lists'

const rows = [
  {
    id: 1,
    name: '陈思雨',
    phone: '13957120001',
    status: 0,
    create_time: '2024-05-01 08:00:00',
    sign_time: 0,
    birthday: '1990-05-01',
  },
  {
    id: 2,
    name: 'Mia 100%',
    phone: '13957120002',
    status: 1,
    create_time: '2024-05-31 23:59:59',
    sign_time: 1717171199,
    birthday: '',
  },
  {
    id: 3,
    name: '林晓燕',
    area_code: '852',
    phone: '91230017',
    status: 2,
    create_time: '2024-06-01 00:00:00',
    sign_time: 1717171200,
    birthday: '1988-01-09',
  },
]
const ids = (query: unknown[], fields = {}) =>
  page(rows, { query: JSON.stringify(query) }, { filterFields: fields }).list.map(({ id }) => id)

test.each<[name: string, condition: unknown[], found: number[]]>([
  ['a number that came as text', ['status', '=', '1'], [2]],
  ['other than', ['status', '<>', 1], [1, 3]],
  ['one of a list', ['status', 'in', [0, '2']], [1, 3]],
  ['one of nothing', ['status', 'in', []], []],
  ['contains, whatever the case', ['name', 'like', '%mia%'], [2]],
  ['contains a percent sign', ['name', 'like', '%0%%'], [2]],
  ['ends with', ['phone', 'like', '%0017'], [3]],
  ['begins with', ['phone', 'like', '139%'], [1, 2]],
  ['a number typed with its country’s code', ['name|phone', 'like', '%+85291230017%'], [3]],
  ['nobody by the code alone', ['phone', 'like', '%852%'], []],
  ['between numbers', ['id', 'between', ['2', '3']], [2, 3]],
  ['between dates', ['birthday', 'between', ['1988-01-01', '1989-01-01']], [3]],
  ['days to their last second', ['create_time', 'between time', ['2024-05-01 00:00:00', '2024-05-31 23:59:59']], [1, 2]],
  ['before, and unset times never', ['sign_time', '< time', '2030-01-01'], [2, 3]],
  ['any of several columns', ['name|phone', 'like', '%5712000%'], [1, 2]],
  ['a column with its table', ['a.status', '=', 0], [1]],
])('finds %s', (_, condition, found) => expect(ids([condition])).toEqual(found))

test.each([
  ['+852 9123 0017', true],
  ['9123 0017', true],
  ['晓燕', true],
  ['b-12', true],
  ['852', false],
  ['王', false],
])('somebody is looked for as %s: %s', (word, found) => {
  const person = { real_name: '林晓燕', nickname: '', phone: '91230017', area_code: '852' }
  expect(isFound(word, person, 'B-12')).toBe(found)
  expect(isFound(word, { phone: '未留' })).toBe(false)
})

test('meets every condition, and pages what is left', () => {
  const query = JSON.stringify([
    ['status', '<>', 9],
    ['phone', 'like', '%'],
  ])
  expect(page(rows, { query, offset: '1', limit: '1' })).toEqual({ list: [rows[1]], count: 3 })
})

test('filters by what a row only points at, and refuses what it does not know', () => {
  expect(ids([['uit.coach', '=', 7]], { coach: ({ id }: { id: number }) => id + 5 })).toEqual([2])
  expect(() => ids([['secret', '=', 1]])).toThrow('secret')
  expect(() => ids([['status', '!=', 1]])).toThrow('!=')
  expect(() => page(rows, { query: '{' })).toThrow()
})
