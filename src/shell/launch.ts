import { leaveBrandLevel } from '@/common/composables/useBrandLevel'
import { VERSION_CODE } from '@/common/request/base'
import { isSettled } from '@/common/request/errors'
import { whenOnline } from '@/platform/network'
import { lockPortrait } from '@/platform/orientation'
import { onPushMessage } from '@/platform/push'
import { closeSplash } from '@/platform/splash'
import { storage } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import { guardBack, openAddress, push, relaunch, stack, watchBackKey } from './navigation'
import { pages, parsePage } from './pages'

/** Data that another version wrote is gone before anything reads it; the login survives. */
export function verifyStorageVersion() {
  if (storage.get('storage_version') === VERSION_CODE) return
  const login = ['token', 'refresh_token'].map((key) => [key, storage.get<string>(key)] as const)
  storage.clear()
  storage.set('storage_version', VERSION_CODE)
  for (const [key, value] of login) if (value) storage.set(key, value)
}

/** While the newcomer guide runs, going back from its first pages leads to the guide. */
function guideRefuses() {
  if (!storage.get('guide_step') || storage.get('inGuide') || stack.length > 2) return false
  void push('pages/manage/system/newcomer/index')
  return true
}

/** From the mounted app to the first page that the user can work on. */
export async function launch() {
  const address = location.hash
  watchBackKey()
  guardBack(guideRefuses)
  setTimeout(closeSplash, 7000)
  try {
    if (storage.get('token')) await enterVenue(address)
    else await relaunch('pages/login/index')
  } finally {
    closeSplash()
  }
  void lockPortrait()
  void onPushMessage(openAddress, () => storage.get('token') && useCommonStore().setStoreUserClientId())
  void import('./update').then(({ offerUpdate }) => offerUpdate())
  await whenOnline()
  const common = useCommonStore()
  void common.getSystemInfo(true)
  void common.getAreacodeList()
}

async function enterVenue(address: string) {
  const common = useCommonStore()
  await leaveBrandLevel()
  try {
    await common.appInit()
  } catch (error) {
    // Offline, or refused: the page that opens now tells so and offers to try again.
    if (!isSettled(error)) throw error
  }
  if (stack.length) return
  if (!common.hasVenue) return void (await relaunch('pages/index/selectvenue'))
  const start = parsePage(address)
  // A page without a way back is nowhere to start again.
  const isStart =
    start && !/^pages\/(login|index\/selectvenue|public\/maintain)/.test(start.path) && !('overlay' in pages[start.path])
  await (isStart ? relaunch(start.path, start.query) : relaunch('pages/index/index'))
}
