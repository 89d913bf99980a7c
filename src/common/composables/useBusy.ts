import { ref } from 'vue'
import { attempt } from '@/shell/feedback'

/** One tap sends once: while the action runs, further taps do nothing. */
export function useBusy<Arguments extends unknown[]>(action: (...args: Arguments) => unknown) {
  const busy = ref(false)
  const run = async (...args: Arguments) => {
    if (busy.value) return
    busy.value = true
    await attempt(() => action(...args)).finally(() => (busy.value = false))
  }
  return { busy, run }
}
