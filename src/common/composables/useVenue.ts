import { shallowRef, watchEffect } from 'vue'
import { usePage } from '@/shell/usePage'
import { useCommonStore } from '@/store/modules/common'

/** The chosen venue, followed only while the page is on top: a hidden page doesn't react to a change. */
export function useVenue() {
  const common = useCommonStore()
  const { isOnTop } = usePage()
  const venue = shallowRef(common.currentVenue)
  watchEffect(() => {
    if (isOnTop.value) venue.value = common.currentVenue
  })
  return venue
}
