const STEP = 0.04

/** Browsers do not shrink text to its box: this does, down to a share of its size. */
export function fitText(text: unknown, size: number, least: number): void {
  if (!(text instanceof HTMLElement)) return
  text.style.fontSize = `${size}px`
  for (let share = 1 - STEP; share >= least && isCut(text); share -= STEP) {
    text.style.fontSize = `${size * share}px`
  }
}

/** A single line grows to the side, several grow down. */
const isCut = (text: HTMLElement): boolean =>
  text.scrollHeight > text.clientHeight + 1 || text.scrollWidth > text.clientWidth + 1
