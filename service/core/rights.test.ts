import { expect, test } from 'vitest'
import { ALL_VENUES } from '@/records/common'
import { ReplyStatus } from '@/records/reply'
import { createDb } from '../sample/create'
import { callerOf, venueOf } from './rights'

const db = createDb(new Date())
const callerAt = (name: string, appid: number, venue: number) => {
  const account = db.accounts.find(({ id }) => db.staff.some((person) => person.account_id === id && person.real_name === name))
  if (!account) throw new Error(`the sample has no ${name}`)
  return callerOf(db, account, appid, venue)
}

test.each([
  ['沈若岚', 1001, [1, 2, ALL_VENUES]],
  ['沈若岚', 1002, [3, ALL_VENUES]],
  ['林知夏', 1001, [1]],
  ['林知夏', 1002, []],
  // 许安然 only teaches part-time at the second venue; 何苗 has left the first.
  ['许安然', 1001, [1]],
  ['何苗', 1001, [2]],
])('%s of brand %i enters %j', (name, appid, venues) => {
  const entered = [1, 2, 3, ALL_VENUES].filter((venue) => {
    try {
      return callerAt(name, appid, venue)
    } catch (error) {
      expect(error).toMatchObject({ status: ReplyStatus.venueLost })
    }
  })
  expect(entered).toEqual(venues)
})

test('a call names the venue that it is made from; an owner may name any of the brand', () => {
  const nameVenue = (name: string, id: number) => venueOf({ db, ...callerAt(name, 1001, 1) }, id).id
  expect([nameVenue('林知夏', 1), nameVenue('沈若岚', 2)]).toEqual([1, 2])
  expect(() => nameVenue('林知夏', 2)).toThrow('切换')
  expect(() => nameVenue('沈若岚', 3)).toThrow('不存在')
})
