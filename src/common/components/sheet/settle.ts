import { nextTick } from 'vue'

/** A picker's wheel that still turns stops at once at the entry it was heading for: otherwise an earlier one would be taken. */
export async function settle(wheel: { confirm: () => unknown } | null) {
  wheel?.confirm()
  await nextTick()
}
