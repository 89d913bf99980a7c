import { onUnmounted, watch, type Ref } from 'vue'

/** Calls back whenever the element comes near the visible part of whatever scrolls it: 300 units ahead. */
export function useReach(element: Readonly<Ref<Element | null>>, reached: () => unknown) {
  let observer: IntersectionObserver | undefined
  watch(
    element,
    (target) => {
      observer?.disconnect()
      if (!target) return
      observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && reached(), {
        root: scroller(target),
        rootMargin: '0px 0px 160px',
      })
      observer.observe(target)
    },
    { flush: 'post' },
  )
  onUnmounted(() => observer?.disconnect())
}

/** What scrolls the element; nothing stands for the window. */
export function scroller(element: Element) {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return null
}
