import { onScopeDispose } from 'vue'

/** Has the browser ask before it reloads or closes the app while something typed would be lost. */
export function guardUnload(isTouched: () => boolean) {
  const ask = (event: BeforeUnloadEvent) => isTouched() && event.preventDefault()
  addEventListener('beforeunload', ask)
  onScopeDispose(() => removeEventListener('beforeunload', ask))
}
