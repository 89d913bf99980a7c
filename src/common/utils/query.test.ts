import { expect, test } from 'vitest'
import { getQueryParams, queryParams, type FilterItem } from './query'

test.each<[FilterItem[], string]>([
  [[], '[]'],
  [[{ field: 'status', key: 0 }], '[["status","=",0]]'],
  [[{ field: 'name', key: '长'.repeat(2000) }], `[["name","like","${'长'.repeat(200)}%"]]`],
  [[{ field: 'phone|real_name', type: 'like', key: '王' }], '[["phone|real_name","like","%王%"]]'],
  [[{ field: 'name', type: 'like-s', key: 5 }], '[["name","like","%5"]]'],
  [[{ field: 'name', type: 'like-e', key: [1, 2] }], '[["name","like","1,2%"]]'],
  [
    [{ field: 'a.create_time', type: 'between-time', key: ['2024-05-01', '2024-05-31'] }],
    '[["a.create_time","between time",["2024-05-01 00:00:00","2024-05-31 23:59:59"]]]',
  ],
  [
    [
      { field: 'day', type: 'afters-time', key: '2024-05-01' },
      { field: 'day', type: 'before-time', key: '2024-06-01' },
    ],
    '[["day",">= time","2024-05-01"],["day","< time","2024-06-01"]]',
  ],
  [
    [
      { field: 'state', type: 'in', key: [] },
      { field: 'id', type: 'not', key: 3 },
    ],
    '[["state","in",[]],["id","<>",3]]',
  ],
])('%j filters by %s', (items, query) => expect(getQueryParams(items)).toBe(query))

test.each([
  [queryParams({ a: '', b: 0, c: null }), '?b=0'],
  [queryParams({}), ''],
  [queryParams({ id: [1, 2], all: false }, false), 'id[]=1&id[]=2&all=false'],
  [queryParams({ id: [1, 2] }, true, 'indices'), '?id[0]=1&id[1]=2'],
  [queryParams({ id: [1, 2] }, true, 'comma'), '?id=1,2'],
])('%s', (query, expected) => expect(query).toBe(expected))
