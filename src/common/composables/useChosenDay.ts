import { ref, watch } from 'vue'
import { useToday } from './useToday'

/** The day whose classes a page lists, today at first. A page that shows today moves on to the new day at midnight. */
export function useChosenDay(onChange: () => unknown) {
  const today = useToday()
  const day = ref(today.value)

  function choose(other: string) {
    if (other === day.value) return
    day.value = other
    void onChange()
  }
  watch(today, (now, before) => day.value === before && choose(now))
  return { today, day, choose }
}
