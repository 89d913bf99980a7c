/** How long something has to stand before it takes a tap. */
const PAUSE = 400
/** Taps that go on within this many pixels are one impatient tap. */
const SPOT = 40

const touches = ['touchstart', 'touchmove', 'touchend']
const presses = ['pointerdown', 'pointerup', 'pointercancel', 'mousedown', 'click']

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
  for (const type of touches) document.addEventListener(type, hear, { capture: true, passive: true })
  for (const type of presses) document.addEventListener(type, hear, { capture: true })
  isResting = true
  cover(true)
  // From the moment at which it is drawn, which may take a slow phone a while.
  requestAnimationFrame(() => {
    clearTimeout(timer)
    timer = setTimeout(() => cover((isResting = false)), PAUSE)
  })
}

/** Has whoever looks before tapping wait, as browser tests do. While a finger is down, it may scroll what lies below. */
const cover = (isOn: boolean) => document.body.classList.toggle('ui-resting', isOn)

function hear(event: Event) {
  if (event instanceof PointerEvent && event.type === 'pointerdown') {
    isStray = isResting
    const isSameSpot = Math.hypot(event.x - spot.x, event.y - spot.y) < SPOT
    if (isStray && isSameSpot) restTaps()
    spot = { x: event.x, y: event.y }
    cover(false)
  }
  if (event.type === 'pointerup' || event.type === 'pointercancel') cover(isResting)
  const isKeyboard = event instanceof MouseEvent && event.type === 'click' && !event.detail
  if (!isStray || isKeyboard) return
  event.stopImmediatePropagation()
  if (event instanceof MouseEvent) event.preventDefault()
}
