export function dressPage(language: string, background: string): void {
  // The language decides which form of a Chinese character the browser draws.
  document.documentElement.lang = language
  document.documentElement.style.background = background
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

document.addEventListener('keydown', pressByKey, true)
