/** How long something has to stand before it takes a tap. */
const PAUSE = 400
/** Taps that go on within this many pixels are one impatient tap. */
const SPOT = 40

let timer: ReturnType<typeof setTimeout> | undefined
let isResting = false
/** The press that goes on was meant for what stood there before. */
let isStray = false
let spot = { x: 0, y: 0 }

/**
 * A tap belongs to what stood there when the finger came down to it. So taps rest for a moment whenever a page or a layer
 * comes or goes: none lands on what has only just appeared under the finger. Scrolling and the keyboard go on.
 */
export function restTaps() {
  for (const type of ['pointerdown', 'touchstart', 'touchmove', 'touchend', 'mousedown', 'click'])
    document.addEventListener(type, hear, { capture: true, passive: type.startsWith('touch') })
  setResting(true)
  // From the moment at which it is drawn, which may take a slow phone a while.
  requestAnimationFrame(() => {
    clearTimeout(timer)
    timer = setTimeout(setResting, PAUSE, false)
  })
}

/** The class has the browser, and whoever tests with one, find nothing to tap. */
function setResting(resting: boolean) {
  isResting = resting
  document.body.classList.toggle('ui-resting', resting)
}

function hear(event: Event) {
  if (event instanceof PointerEvent && event.type === 'pointerdown') {
    const isSameSpot = Math.hypot(event.x - spot.x, event.y - spot.y) < SPOT
    spot = { x: event.x, y: event.y }
    isStray = isResting
    if (isStray && isSameSpot) restTaps()
  }
  const isKeyboard = event instanceof MouseEvent && event.type === 'click' && !event.detail
  if (!isStray || isKeyboard) return
  event.stopImmediatePropagation()
  if (event instanceof MouseEvent) event.preventDefault()
}
