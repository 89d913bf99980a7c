import { onUnmounted } from 'vue'
import { storage } from '@/platform/storage'
import type { ChosenVenue } from '@/records/venue'
import { useCommonStore } from '@/store/modules/common'

/** Puts the venue back that was chosen before a page worked on the whole brand. */
export async function leaveBrandLevel() {
  const last = storage.get<ChosenVenue>('lastVenue')
  if (!last) return
  storage.remove('lastVenue')
  await useCommonStore().getCurrentVenue({ data: last, isStorage: true })
}

/**
 * Works on all venues of a brand while the page is open, pages above it included.
 * A closed page is unmounted before the one below shows, which so finds its venue again.
 */
export function useBrandLevel(appid: ChosenVenue['appid'] = useCommonStore().currentVenue.appid) {
  const common = useCommonStore()
  const isEntered = common.currentVenue.id === -1
  if (!isEntered) {
    storage.set('lastVenue', common.currentVenue)
    void common.getCurrentVenue({ data: { id: -1, appid, name: '未选择场馆' }, isStorage: true })
    onUnmounted(() => void leaveBrandLevel())
  }
}
