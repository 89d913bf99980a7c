import { onUnmounted, ref } from 'vue'
import { formatDate } from '@/common/utils/date'

/** Today's date, as "2026-03-05". It stays right past midnight: phones are left on a page overnight. */
export function useToday() {
  const currentDate = () => formatDate(new Date()).date
  const today = ref(currentDate())
  const timer = setInterval(() => (today.value = currentDate()), 10_000)
  onUnmounted(() => clearInterval(timer))
  return today
}
