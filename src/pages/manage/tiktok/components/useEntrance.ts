import { onMounted, onUnmounted, ref, type Ref } from 'vue'

/**
 * When a part of the page comes in: once, as it is scrolled to from above. What the user has jumped past just stands there.
 * Gives the part's classes, which effects.css knows; out of sight, and under another page, its effects rest.
 */
export function useEntrance(element: Readonly<Ref<HTMLElement | null>>) {
  const phase = ref<'waiting' | 'entered' | 'standing'>('waiting')
  const isSeen = ref(false)
  const observer = new IntersectionObserver(
    (entries) => {
      const entry = entries.at(-1)
      isSeen.value = !!entry?.isIntersecting
      if (entry?.isIntersecting && phase.value === 'waiting')
        phase.value = entry.boundingClientRect.top < 0 ? 'standing' : 'entered'
    },
    { rootMargin: '0px 0px -12% 0px' },
  )
  onMounted(() => element.value && observer.observe(element.value))
  onUnmounted(() => observer.disconnect())
  return { phase, isSeen }
}
