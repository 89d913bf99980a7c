import { expect, test } from 'vitest'
import { withNumbers } from './numbers'

test('ids, states and yes or no are numbers, whatever the service writes; all else stays as it came', () => {
  const row = { id: '3', venues_id: '-1', is_pay: true, state: 'false', user_id: '', order_id: '90071992547409931' }
  const rest = { code: '86', number: '007', remark: '3', price: '880.00', access_id: '5' }
  expect(withNumbers({ data: { list: [{ ...row, ...rest, view_ids: ['7', 8], store_user: { id: '4' } }], msg: null } })).toEqual({
    data: {
      list: [{ ...row, ...rest, id: 3, venues_id: -1, is_pay: 1, state: 0, view_ids: [7, 8], store_user: { id: 4 } }],
      msg: null,
    },
  })
})
