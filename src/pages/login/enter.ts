import { storage } from '@/platform/storage'
import { toast } from '@/shell/feedback'
import { fetchPage, relaunch, topPage } from '@/shell/navigation'
import { useCommonStore } from '@/store/modules/common'

/** How every login ends: on the home tab, or where the venue is chosen. */
export async function enterApp({ token, refresh_token }: { token: string; refresh_token: string }) {
  fetchPage('pages/index/index')
  await toast.success('登录成功')
  storage.set('token', token)
  storage.set('refresh_token', refresh_token)
  await useCommonStore().appInit()
  // A venue that was chosen before is kept without opening a page.
  if (topPage()?.path.startsWith('pages/login')) await relaunch('pages/index/index')
}
