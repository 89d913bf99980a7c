import { onBeforeUnmount } from 'vue'
import { storage } from '@/platform/storage'
import type { ChosenVenue } from '@/records/venue'
import { useCommonStore } from '@/store/modules/common'

/** Puts the venue back that was chosen before a page worked on the whole brand. One that was chosen since then stays. */
export async function leaveBrandLevel() {
  const common = useCommonStore()
  const last = storage.get('lastVenue')
  storage.remove('lastVenue')
  if (!last || common.currentVenue.id !== -1) return
  if (last.appid) await common.getCurrentVenue({ data: last, isStorage: true })
  // No venue was chosen yet, so there is nothing to load.
  else common.setCurrentVenue(last)
}

/**
 * Works on all venues of a brand while the page is open, pages above it included.
 * A closed page is unmounted before the one below shows, or another takes its place, which so finds its venue again.
 */
export function useBrandLevel(appid: ChosenVenue['appid'] = useCommonStore().currentVenue.appid) {
  const common = useCommonStore()
  const { currentVenue } = common
  // A page below has entered, and will leave.
  if (currentVenue.id === -1 && currentVenue.appid === appid) return
  storage.set('lastVenue', currentVenue)
  void common.getCurrentVenue({ data: { id: -1, appid, name: '未选择场馆' }, isStorage: true })
  onBeforeUnmount(() => void leaveBrandLevel())
}
