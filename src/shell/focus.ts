import { pressBack } from './navigation'

/** Elements that act as buttons by their role, and that the browser therefore doesn't press by a key. */
const PRESSABLE = [
  ...['button', 'link', 'option', 'radio', 'checkbox', 'switch', 'tab', 'menuitem'].map((role) => `[role=${role}]`),
  // Fields whose value is chosen elsewhere.
  'input[readonly]',
  'textarea[readonly]',
]
const STOPS = 'a[href], button, input, select, textarea, [tabindex], [contenteditable=true]'
const TYPED_IN = 'input, textarea, [contenteditable=true]'

/**
 * Enter and space press rows, switches and tabs as they press a button. In what lies over the page, tab goes round, and
 * escape is the way back.
 */
export function watchKeys() {
  // Before a control hears of it, which would close by itself.
  const leave = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || !topLayer()) return
    event.stopPropagation()
    void pressBack()
  }
  document.addEventListener('keydown', leave, true)
  document.addEventListener('keydown', (event) => {
    if (event.defaultPrevented || event.isComposing || !(event.target instanceof HTMLElement)) return
    if (event.key === 'Tab') goRound(event)
    else if (event.key === 'Enter' || event.key === ' ') press(event, event.target)
  })
}

function press(event: KeyboardEvent, target: HTMLElement) {
  if (target.matches('a[href], button') || !target.matches(PRESSABLE.join())) return
  event.preventDefault()
  target.click()
}

const isSeen = (element: Element) => element.checkVisibility({ visibilityProperty: true })

/** The newest question, sheet or picture over the page. */
function topLayer() {
  const layers = [...document.querySelectorAll<HTMLElement>('.van-popup:not(.van-toast)')].filter(isSeen)
  return layers.sort((one, other) => Number(one.style.zIndex) - Number(other.style.zIndex)).at(-1)
}

function goRound(event: KeyboardEvent) {
  const layer = topLayer()
  if (!layer) return
  const stops = [...layer.querySelectorAll<HTMLElement>(STOPS)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && isSeen(stop),
  )
  const [first, last] = event.shiftKey ? [stops.at(-1), stops[0]] : [stops[0], stops.at(-1)]
  const { activeElement: active } = document
  const isInside = active !== layer && layer.contains(active)
  if (isInside && active !== last) return
  event.preventDefault()
  ;(first ?? layer).focus()
}

/** Gives a function that returns the focus to where it is now. Not to a field: the phone would open its keyboard. */
export function keepFocus() {
  const { activeElement: before } = document
  return () => {
    if (before instanceof HTMLElement && before !== document.body && before.isConnected && !before.matches(TYPED_IN))
      before.focus({ preventScroll: true })
  }
}
