import type { VNode } from 'vue'

/** Names a record that can be tapped by its whole text, for screen readers: browsers don't do that for an article. */
export function nameByContent({ el }: VNode) {
  if (el instanceof HTMLElement) el.ariaLabelledByElements = [el]
}
