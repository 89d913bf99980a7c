import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/shell/feedback'
import { getServerNo } from './update'

vi.mock('@/shell/feedback', () => ({ toast: vi.fn() }))
vi.mock('@/common/request/base', () => ({ MAIN_URL: 'https://desk.example.cn/' }))
beforeEach(() => vi.mocked(toast).mockClear())

const current = { versionCode: 100, versionName: '1.0' }
const check = (data: unknown) => getServerNo(() => Promise.resolve({ data }), current, true)

it.each([
  ['the same version', { code: 100, download_url: 'https://desk.example.cn/a.apk' }],
  ['no package', { code: 101 }],
  ['an open connection', { code: 101, download_url: 'http://desk.example.cn/a.apk' }],
  ['another host', { code: 101, download_url: 'https://desk.example.cn.evil.com/a.apk' }],
  ['another host behind a login', { code: 101, download_url: 'https://desk.example.cn@evil.com/a.apk' }],
  ['no answer', null],
])('offers nothing for %s', async (_, data) => {
  expect(await check(data)).toBeUndefined()
  expect(toast).toHaveBeenCalledWith('暂无新版本')
})

it('offers a newer version of the service itself, and asks first unless told otherwise', async () => {
  const data = { code: '101', name: '1.1', content: '更新', type: '', download_url: 'https://desk.example.cn/a.apk' }
  expect(await check(data)).toMatchObject({ versionCode: 101, updateType: 'solicit', downloadUrl: data.download_url })
  expect(toast).not.toHaveBeenCalled()
})

it('stays silent when the check fails', async () => {
  expect(await getServerNo(() => Promise.reject(new Error()), current, true)).toBeUndefined()
  expect(toast).not.toHaveBeenCalled()
})
