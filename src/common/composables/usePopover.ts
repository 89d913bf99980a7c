import { onUnmounted, ref, watch } from 'vue'
import { useLayer } from '@/shell/usePage'

/**
 * Whether a `<van-popover>` is open: the back key closes it, and so does a press anywhere else. By itself it hears touches only,
 * which a mouse doesn't make on a computer that has a touch screen, too.
 */
export function usePopover() {
  const isOpen = ref(false)
  useLayer(isOpen)

  /** The button that opened it closes it by itself. */
  function closeOutside({ target }: Event) {
    if (target instanceof Element && !target.closest('.van-popover, [aria-expanded="true"]')) isOpen.value = false
  }
  const stop = () => document.removeEventListener('click', closeOutside, true)
  watch(isOpen, (open) => (open ? document.addEventListener('click', closeOutside, true) : stop()))
  onUnmounted(stop)
  return isOpen
}
