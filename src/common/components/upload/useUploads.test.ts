import { effectScope, nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { TransportError } from '@/common/request/errors'
import { uploadFile } from '@/common/request/transfer'
import { localFile } from '@/platform/files'
import { useUploads } from './useUploads'

vi.mock('@/common/request/transfer', () => ({ uploadFile: vi.fn() }))
vi.mock('@/shell/feedback', () => ({ attempt: (action: () => Promise<unknown>) => action().catch(() => false) }))

const picture = (name: string) => localFile(new Blob([name]), name)

function open(stored: string[]) {
  const paths = ref(stored)
  const sorted = vi.fn()
  const uploads = effectScope().run(() => useUploads(paths, () => ({}), { uploaded: vi.fn(), sorted }))
  if (!uploads) throw new Error('no scope')
  return { paths, sorted, ...uploads }
}

test('a picture keeps its place when it arrives late, after a retry or a drag', async () => {
  const { paths, sorted, unsent, add, upload, move } = open(['old'])
  let refused = 0
  vi.mocked(uploadFile).mockImplementation(async ({ name }) => {
    if (name === 'b' && !refused++) throw new TransportError()
    return { path: `upload/${name}` }
  })

  await upload(add(['a', 'b', 'c'].map(picture)))
  expect(paths.value).toEqual(['old', 'upload/a', 'upload/c'])
  expect(unsent.value).toMatchObject([{ state: 'failed' }])

  await nextTick()
  move(3, 0)
  expect(sorted).toHaveBeenCalledWith(['upload/c', 'old', 'upload/a'])
  await nextTick()
  await upload()
  expect(paths.value).toEqual(['upload/c', 'old', 'upload/a', 'upload/b'])
  expect(unsent.value).toEqual([])
})

test('a picture that was removed on its way does not come back, nor hold up the next', async () => {
  const { paths, tiles, add, upload, remove } = open([])
  const signals: (AbortSignal | undefined)[] = []
  vi.mocked(uploadFile).mockImplementation(({ name }, { signal } = {}) => {
    signals.push(signal)
    if (name === 'b') return Promise.resolve({ path: 'b' })
    return new Promise((_, reject) => signal?.addEventListener('abort', () => reject(new TransportError())))
  })

  const sent = upload(add(['a', 'b'].map(picture)))
  await nextTick()
  const [first] = tiles.value
  if (first) remove(first)
  await sent
  expect(signals[0]?.aborted).toBe(true)
  expect(paths.value).toEqual(['b'])
})

test('the host may change the list while a picture is on its way', async () => {
  const { paths, tiles, add } = open(['a', 'b'])
  add([picture('c')])
  paths.value = ['b', 'd']
  await nextTick()
  expect(tiles.value.map(({ path, file }) => path ?? file?.name)).toEqual(['b', 'd', 'c'])
})
