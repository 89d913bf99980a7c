import { onMounted, type Ref } from 'vue'
import { platform } from '@/platform/native'

const EDGE = 24
const DISTANCE = 80

/** A swipe from the left edge goes back on phones that have no back key. Browsers have a gesture of their own. */
export function useEdgeSwipe(element: Readonly<Ref<HTMLElement | null>>, back: () => unknown) {
  if (platform() !== 'ios') return
  onMounted(() => {
    let start: Touch | undefined
    element.value?.addEventListener('touchstart', ({ touches }) => (start = touches[0]), { passive: true })
    element.value?.addEventListener('touchend', ({ changedTouches: [end] }) => {
      if (!start || !end || start.clientX > EDGE) return
      const across = end.clientX - start.clientX
      if (across > DISTANCE && across > 2 * Math.abs(end.clientY - start.clientY)) back()
    })
  })
}
