export function dressPage(language: string, background: string, dark: boolean): void {
  // The language decides which form of a Chinese character the browser draws.
  document.documentElement.lang = language
  document.documentElement.style.background = background
  document.documentElement.style.colorScheme = dark ? 'dark' : 'light'
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', background)
}

/** The keys that press what is no button. The library behind the screens leaves them to the browser. */
const PRESS_KEYS: Record<string, string> = {
  link: 'Enter',
  checkbox: ' ',
  radio: ' ',
  switch: ' ',
  tab: ' ',
}

function pressByKey(event: KeyboardEvent): void {
  const { target, key } = event
  if (!(target instanceof HTMLElement) || target.matches('a, button, input')) return
  if (PRESS_KEYS[target.getAttribute('role') ?? ''] !== key) return
  // The space bar would scroll the page.
  event.preventDefault()
  if (!event.repeat) target.click()
}

const RADIO_STEPS: Record<string, number> = {
  ArrowUp: -1,
  ArrowLeft: -1,
  ArrowDown: 1,
  ArrowRight: 1,
}

/** Arrow keys go round within a group of choices; the space bar chooses. */
function moveInGroup(event: KeyboardEvent): void {
  const { target, key, altKey, ctrlKey, metaKey } = event
  const step = RADIO_STEPS[key]
  if (!step || altKey || ctrlKey || metaKey || !(target instanceof HTMLElement)) return
  if (!target.matches('[role="radio"]')) return
  const group = target.closest('[role="radiogroup"]')
  const radios = [...(group?.querySelectorAll<HTMLElement>('[role="radio"]') ?? [])]
  const next = radios.at((radios.indexOf(target) + step) % radios.length)
  if (!next) return
  event.preventDefault()
  next.focus()
}

document.addEventListener('keydown', pressByKey, true)
document.addEventListener('keydown', moveInGroup, true)

let beganOnControl = false

/** The second of two quick clicks on a control would mark the text there, or in what has come up. */
function keepUnmarked(event: MouseEvent): void {
  const { target, detail } = event
  if (!(target instanceof Element)) return
  if (detail < 2) beganOnControl = target.closest('[tabindex="0"]') !== null
  else if (beganOnControl && !target.closest('input, textarea, [contenteditable]')) {
    event.preventDefault()
  }
}

document.addEventListener('mousedown', keepUnmarked, true)
