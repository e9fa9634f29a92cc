/** Where the pointer went down whose click may still come. */
let origin: EventTarget | null = null

const setOrigin = ({ target }: Event) => {
  origin = target
}
const clearOrigin = () => {
  origin = null
}
/** Keys and screen readers click without a pointer. */
const hasPointer = (click: MouseEvent) => click.detail > 0
const forgetOrigin = (click: MouseEvent) => {
  // Once the click has been through the page.
  if (hasPointer(click)) setTimeout(clearOrigin)
}
window.addEventListener('pointerdown', setOrigin, true)
window.addEventListener('pointercancel', clearOrigin, true)
window.addEventListener('click', forgetOrigin, true)

let pressed: EventTarget | null = null
/** The second of two clicks would select the texts of whatever the first one has brought up. */
const keepFromSelecting = (event: MouseEvent) => {
  if (event.detail > 1 && event.target !== pressed) event.preventDefault()
  pressed = event.target
}
window.addEventListener('mousedown', keepFromSelecting, true)

/** For a view that lets no press begin on it; the page's own styles see to what is inside. */
export const HOLD_PRESSES = { pointerEvents: 'none', dataSet: { held: '' } } as const

/**
 * Keeps out presses that began elsewhere: browsers give the click of a finger to whatever lies under
 * it when it lifts, also to what has just come up there.
 */
export function takeOwnPresses(area: unknown): () => void {
  if (!(area instanceof HTMLElement)) return () => {}
  const check = (event: MouseEvent) => {
    if (!hasPointer(event) || !(origin instanceof Node) || area.contains(origin)) return
    event.stopPropagation()
    event.preventDefault()
  }
  area.addEventListener('click', check, true)
  return () => area.removeEventListener('click', check, true)
}
