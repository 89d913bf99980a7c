import { computed, ref, shallowRef, type Ref } from 'vue'
import { isSettled } from '@/common/request/errors'

export interface ListPage {
  offset: number
  limit: number
}

export interface Identified {
  id: number | string
}

/** What `<heye-paged-list>` draws. */
export interface PagedList<Row extends Identified> {
  list: Readonly<Ref<readonly Row[]>>
  status: Readonly<Ref<'loading' | 'more' | 'ready' | 'end' | 'failed'>>
  reload: () => Promise<void>
  loadMore: () => Promise<void>
}

/**
 * A list that the service gives page by page.
 * `refresh` reads as many rows as are open, so that a page returned to keeps its place; `reload` starts from the top.
 */
export function usePagedList<Data extends { list: Identified[]; count?: number }>(
  fetch: (page: ListPage) => Promise<{ data: Data }>,
  { limit = 15 } = {},
) {
  type Row = Data['list'][number]

  const list = shallowRef<Row[]>([])
  /** The newest reply's data: totals and whatever else came with the rows. */
  const data = shallowRef<Data>()
  const status = ref<PagedList<Row>['status']['value']>('loading')
  let turn = 0
  /** The page asked for last: the one to repeat when it fails. */
  let wanted: ListPage = { offset: 0, limit }
  /** Where the next page begins. */
  let next = 0

  async function read(page: ListPage) {
    const mine = ++turn
    wanted = page
    status.value = page.offset ? 'more' : 'loading'
    try {
      const reply = await fetch(page)
      if (mine !== turn) return
      const rows = reply.data.list
      next = page.offset + rows.length
      // Rows added at the top since the last page was read have moved some of its rows to this one.
      const known = new Set(page.offset ? list.value.map((row) => row.id) : [])
      list.value = page.offset ? [...list.value, ...rows.filter((row) => !known.has(row.id))] : rows
      data.value = reply.data
      const hasAll = reply.data.count === undefined ? rows.length < page.limit : next >= reply.data.count
      status.value = hasAll || !rows.length ? 'end' : 'ready'
    } catch (error) {
      if (mine === turn) status.value = 'failed'
      if (!isSettled(error)) throw error
    }
  }

  return {
    list,
    data,
    status,
    count: computed(() => data.value?.count ?? list.value.length),
    reload: () => read({ offset: 0, limit }),
    refresh: () => read({ offset: 0, limit: Math.max(limit, list.value.length) }),
    /** For another kind of rows: those of the old one go at once. */
    restart() {
      list.value = []
      return read({ offset: 0, limit })
    },
    /** The next page, or the one that failed once more. */
    async loadMore() {
      if (status.value === 'failed') await read(wanted)
      else if (status.value === 'ready') await read({ offset: next, limit })
    },
    /** Shows a change that the service has accepted, without reading the list again. */
    patch(id: Row['id'], changes: Partial<Row>) {
      list.value = list.value.map((row) => (row.id === id ? { ...row, ...changes } : row))
    },
    remove(id: Row['id']) {
      list.value = list.value.filter((row) => row.id !== id)
      next--
      if (data.value?.count) data.value = { ...data.value, count: data.value.count - 1 }
    },
  }
}
