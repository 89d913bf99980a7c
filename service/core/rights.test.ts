import { expect, test } from 'vitest'
import { createDb } from '../sample/create'
import { placeOf, venueOf } from './rights'

const db = createDb(new Date())
const enter = (name: string, appid: number, venue: number) => {
  const account = db.accounts.find(({ id }) => db.staff.some((person) => person.account_id === id && person.real_name === name))
  if (!account) throw new Error(`the sample has no ${name}`)
  return placeOf(db, account, appid, venue)
}

test.each([
  ['沈若岚', 1001, [1, 2, -1]],
  ['沈若岚', 1002, [3, -1]],
  ['林知夏', 1001, [1]],
  ['林知夏', 1002, []],
  // 许安然 only teaches part-time at the second venue; 何苗 has left the first.
  ['许安然', 1001, [1]],
  ['何苗', 1001, [2]],
])('%s of brand %i enters %j', (name, appid, venues) => {
  const entered = [1, 2, 3, -1].filter((venue) => {
    try {
      return enter(name, appid, venue)
    } catch (error) {
      expect(error).toMatchObject({ status: 601 })
    }
  })
  expect(entered).toEqual(venues)
})

test('a call names the venue that it is made from; an owner may name any of the brand', () => {
  const names = (name: string, id: number) => venueOf({ db, ...enter(name, 1001, 1) }, id).id
  expect([names('林知夏', 1), names('沈若岚', 2)]).toEqual([1, 2])
  expect(() => names('林知夏', 2)).toThrow('切换')
  expect(() => names('沈若岚', 3)).toThrow('不存在')
})
