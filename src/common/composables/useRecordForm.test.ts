import { ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { TransportError } from '@/common/request/errors'
import { useRecordForm } from './useRecordForm'

/** The page around the form. */
const shell = vi.hoisted(() => ({
  back: [] as (() => unknown)[],
  left: [] as unknown[],
  asked: [] as string[],
  endToast: () => {},
}))
vi.mock('@/shell/usePage', () => ({
  usePage: () => ({
    isOnTop: { value: true },
    onBack: (handler: () => unknown) => shell.back.push(handler),
    answer: async (result: unknown) => void shell.left.push(result),
  }),
}))
vi.mock('@/shell/navigation', () => ({
  back: async (steps: number) => void shell.left.push(steps),
  backTo: async (path: string) => void shell.left.push(path),
}))
vi.mock('@/shell/feedback', () => ({
  confirm: async (question: string) => void shell.asked.push(question),
  toast: { success: () => new Promise<void>((resolve) => (shell.endToast = resolve)) },
}))
vi.mock('./useReconnect', () => ({ onReconnect: () => {} }))
vi.mock('./guardUnload', () => ({ guardUnload: () => {} }))
beforeEach(() => Object.assign(shell, { back: [], left: [], asked: [] }))

/** As the shell does it: the first handler that refuses keeps the page open. */
async function pressBack() {
  for (const handler of shell.back) if ((await handler()) === false) return
}
const save = vi.fn(async () => ({ status: 200, msg: '保存成功', data: null }))

test('nothing is saved before all that it replaces has been read', async () => {
  const cards = { status: ref('loading'), reload: vi.fn() }
  const load = vi
    .fn()
    .mockRejectedValueOnce(new TransportError())
    .mockResolvedValue({ data: { name: '流云教室' } })
  const { form, status, reload, submit } = useRecordForm({ blank: { name: '' }, load, needs: [cards], save })
  await vi.waitFor(() => expect(status.value).toBe('failed'))
  await reload()
  expect(status.value).toBe('loading')
  await submit()
  expect(save).not.toHaveBeenCalled()

  cards.status.value = 'end'
  expect(status.value).toBe('ready')
  void submit()
  expect(save).toHaveBeenCalledWith({ name: '流云教室' })
  expect(form.value.name).toBe('流云教室')
})

test.each([
  [undefined, { name: '静心' }],
  [2, 2],
  ['pages/manage/classroom/list' as const, 'pages/manage/classroom/list'],
])('way back %s: taken once, by the back key or after the toast, and without a question', async (wayBack, end) => {
  const { form, submit } = useRecordForm({ blank: { name: '' }, save, wayBack })
  form.value.name = '静心'
  const saved = submit()
  await vi.waitFor(() => expect(save).toHaveBeenCalled())
  await Promise.resolve()
  await pressBack()
  shell.endToast()
  await saved
  expect(shell.left).toEqual([end])
  expect(shell.asked).toEqual([])
})

test('leaving asks, or does so only once something was changed', async () => {
  useRecordForm({ blank: { name: '' }, save })
  await pressBack()
  expect(shell.asked).toEqual(['确定退出编辑吗？'])

  shell.back = []
  const blank: Record<'name' | 'cover' | 'places', string | number> = { name: '', cover: '', places: 8 }
  const { form, preset } = useRecordForm({ blank, save, leaveUntouched: true, leaveQuestion: '放弃修改？' })
  preset({ cover: 'course-1.jpg' })
  // As a field gives it back that nobody has touched.
  form.value.places = '8'
  await pressBack()
  expect(shell.asked).toHaveLength(1)
  form.value.name = '静心'
  await pressBack()
  expect(shell.asked).toEqual(['确定退出编辑吗？', '放弃修改？'])
})
