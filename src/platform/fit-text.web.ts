const STEPS = 8

/** Browsers do not shrink text to its box: this does, down to a share of its size. */
export function fitText(text: unknown, size: number, least: number): void {
  if (!(text instanceof HTMLElement)) return
  text.style.fontSize = `${size}px`
  for (let step = 1; step <= STEPS && isCut(text); step += 1) {
    text.style.fontSize = `${size * (1 - ((1 - least) * step) / STEPS)}px`
  }
}

/** A single line grows to the side, several grow down. */
const isCut = (text: HTMLElement): boolean =>
  text.scrollHeight > text.clientHeight + 1 || text.scrollWidth > text.clientWidth + 1
