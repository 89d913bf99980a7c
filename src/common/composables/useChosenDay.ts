import { shallowRef, watch } from 'vue'
import type { DayRecord } from '@/common/utils/date'
import { useToday } from './useToday'

/** The day whose classes a page lists, today at first. A page that shows today moves on to the new day at midnight. */
export function useChosenDay(onChange: () => unknown) {
  const today = useToday()
  const day = shallowRef(today.value)

  function choose(other: DayRecord) {
    if (other.result === day.value.result) return
    day.value = other
    void onChange()
  }
  watch(today, (now, before) => day.value.result === before.result && choose(now))
  return { today, day, choose }
}
