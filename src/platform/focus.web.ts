export type FocusTarget = HTMLElement | null

export const leaveFocus = (): FocusTarget =>
  document.activeElement instanceof HTMLElement ? document.activeElement : null

export function giveFocus(target: FocusTarget): void {
  if (target?.isConnected) target.focus({ preventScroll: true })
}

interface Hold {
  area: HTMLElement
  close: () => void
}

const holds: Hold[] = []

const CONTROLS =
  'a[href], button, input, textarea, select, iframe, [contenteditable="true"], [tabindex]'

const CHOSEN = '[role="radio"][aria-checked="true"]'

const controlsOf = (area: HTMLElement): HTMLElement[] =>
  [...area.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) =>
      control.tabIndex >= 0 && !control.matches(':disabled') && control.getClientRects().length > 0,
  )

/** Keys scroll only what has the focus, so a long text without a control in it must take it. */
function openLongTexts(area: HTMLElement): void {
  for (const box of area.querySelectorAll<HTMLElement>('div')) {
    if (box.scrollHeight <= box.clientHeight || box.querySelector(CONTROLS)) continue
    if (/auto|scroll/.test(getComputedStyle(box).overflowY)) box.tabIndex = 0
  }
}

function takeKey(event: KeyboardEvent): void {
  const hold = holds.at(-1)
  // While a Chinese word is being typed, the keys belong to the input method.
  if (!hold || event.isComposing) return
  if (event.key === 'Escape') {
    event.preventDefault()
    hold.close()
  }
  if (event.key !== 'Tab') return
  openLongTexts(hold.area)
  const controls = controlsOf(hold.area)
  const focused = document.activeElement
  const position = focused instanceof HTMLElement ? controls.indexOf(focused) : -1
  const atEnd = event.shiftKey ? position <= 0 : position === controls.length - 1
  if (position >= 0 && !atEnd) return
  event.preventDefault()
  const next = event.shiftKey ? controls.at(-1) : controls[0]
  next?.focus()
}

export function keepFocusIn(area: unknown, close: () => void): () => void {
  if (!(area instanceof HTMLElement)) return () => {}
  const hold = { area, close }
  if (holds.push(hold) === 1) document.addEventListener('keydown', takeKey, true)
  if (!area.contains(document.activeElement)) {
    const controls = controlsOf(area)
    // A choice begins at what is chosen now.
    const first = controls.find((control) => control.matches(CHOSEN)) ?? controls[0]
    // A text field would open the keyboard of a phone unasked.
    const start = first && !first.matches('input, textarea') ? first : area
    area.tabIndex = -1
    area.style.outline = 'none'
    start.focus({ preventScroll: true })
  }
  return () => {
    holds.splice(holds.indexOf(hold), 1)
    if (holds.length === 0) document.removeEventListener('keydown', takeKey, true)
  }
}
