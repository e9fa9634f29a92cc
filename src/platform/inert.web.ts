/** Takes part of the page out of reach: of the keyboard's focus, of pointers and of screen readers. */
export function setInert(view: unknown, inert: boolean): void {
  if (view instanceof HTMLElement) view.inert = inert
}
