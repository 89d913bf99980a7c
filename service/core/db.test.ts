import { expect, test } from 'vitest'
import { createDb } from '../sample/create'
import { nextId } from './db'

test('a new record never takes the id of a deleted one, which others may still name', () => {
  const { members } = createDb(new Date())
  const last = Math.max(...members.map(({ id }) => id))
  members.splice(0)
  expect(nextId(members)).toBeGreaterThan(last)
})
