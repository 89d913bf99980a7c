import type Sortable from 'sortablejs'
import { onUnmounted, watch, type Ref } from 'vue'

interface DragSort {
  /** Selects what can be dragged; other children keep their place. */
  draggable: string
  enabled: () => boolean
  move: (from: number, to: number) => void
}

/** Puts a container's children in another order by a long press. The list moves them; the page draws them from it. */
export function useDragSort(container: Readonly<Ref<HTMLElement | null>>, { draggable, enabled, move }: DragSort) {
  let sortable: Sortable | undefined

  watch([container, enabled], async ([element, isEnabled]) => {
    sortable?.option('disabled', !isEnabled)
    if (!element || !isEnabled || sortable) return
    const { default: Sortable } = await import('sortablejs')
    if (sortable || container.value !== element) return
    let next: Node | null
    sortable = Sortable.create(element, {
      draggable,
      animation: 150,
      delay: 200,
      delayOnTouchOnly: true,
      touchStartThreshold: 4,
      disabled: !enabled(),
      onStart: ({ item }) => void (next = item.nextSibling),
      onEnd({ item, oldDraggableIndex: from, newDraggableIndex: to }) {
        // The elements go back to where the page knows them; it then draws the new order itself.
        element.insertBefore(item, next)
        if (from !== undefined && to !== undefined && from !== to) move(from, to)
      },
    })
  })

  onUnmounted(() => sortable?.destroy())
}
