import type { VNode } from 'vue'

/** A screen reader calls what opens by all that stands on it: no browser does so by itself where that is an article. */
export function nameByContent({ el }: VNode) {
  if (el instanceof HTMLElement) el.ariaLabelledByElements = [el]
}
