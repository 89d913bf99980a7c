import { nextTick } from 'vue'

/** A wheel that still turns stops at once where it was about to, so that nothing older is taken for the choice. */
export async function settle(wheel: { confirm: () => unknown } | null) {
  wheel?.confirm()
  await nextTick()
}
