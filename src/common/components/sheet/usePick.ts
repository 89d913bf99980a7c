import { ref, watch } from 'vue'

/** For a sheet that is asked to have something chosen: `open()` gives what `choose` was told, or nothing when it was closed. */
export function usePick<Choice>() {
  const show = ref(false)
  let settle: (choice?: Choice) => void = () => {}
  watch(show, (isOpen) => isOpen || settle())

  return {
    show,
    open() {
      settle()
      show.value = true
      return new Promise<Choice | undefined>((resolve) => (settle = resolve))
    },
    choose(choice: Choice) {
      settle(choice)
      show.value = false
    },
  }
}
