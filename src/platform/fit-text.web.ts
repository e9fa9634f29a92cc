const STEPS = 8

interface Letters {
  fontSize: number
  lineHeight?: number
}

/** Browsers do not shrink text to its box: this does, down to a share of its size. */
export function fitText(text: unknown, { fontSize, lineHeight }: Letters, least: number): void {
  if (!(text instanceof HTMLElement)) return
  const draw = (share: number) => {
    text.style.fontSize = `${fontSize * share}px`
    if (lineHeight) text.style.lineHeight = `${lineHeight * share}px`
  }
  draw(1)
  for (let step = 1; step <= STEPS && isCut(text); step += 1) draw(1 - ((1 - least) * step) / STEPS)
}

/** A single line grows to the side, several grow down. */
const isCut = (text: HTMLElement): boolean =>
  text.scrollHeight > text.clientHeight + 1 || text.scrollWidth > text.clientWidth + 1
