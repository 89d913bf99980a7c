import { expect, test } from 'vitest'
import { usePagedList, type ListPage } from './usePagedList'

/** A service whose newest row comes first. */
function bookings(count: number) {
  const rows = Array.from({ length: count }, (_, index) => ({ id: count - index }))
  const read = ({ offset, limit }: ListPage) =>
    Promise.resolve({ data: { list: rows.slice(offset, offset + limit), count: rows.length } })
  return { rows, read, add: (id: number) => rows.unshift({ id }) }
}

test.each([1, 10])('%i rows added at the top while somebody scrolls: each row shows once, and the list ends', async (added) => {
  const service = bookings(25)
  const { list, status, reload, loadMore } = usePagedList(service.read, { limit: 10 })
  await reload()
  for (let index = 1; index <= added; index++) service.add(100 + index)
  for (let page = 2; page <= 5; page++) await loadMore()
  expect(list.value.map(({ id }) => id)).toEqual(Array.from({ length: 25 }, (_, index) => 25 - index))
  expect(status.value).toBe('end')
})

test('a row that was removed is counted no more, and leaves no gap before the next page', async () => {
  const service = bookings(12)
  const { list, count, reload, loadMore, remove } = usePagedList(service.read, { limit: 10 })
  await reload()
  service.rows.splice(4, 1)
  remove(8)
  expect(count.value).toBe(11)
  await loadMore()
  expect(list.value.map(({ id }) => id)).toEqual([12, 11, 10, 9, 7, 6, 5, 4, 3, 2, 1])
})
