export type CodeMode = 'letter' | 'number'

const SIGNS: Record<CodeMode, string> = {
  letter: 'ABCDEFGHIJKLMNOPQRSTUVWXYZ',
  number: '0123456789',
}

const pick = <T>(list: ArrayLike<T>): T => list[Math.floor(Math.random() * list.length)] as T

export const randomCode = (mode: CodeMode, length: number): string[] =>
  Array.from({ length }, () => pick(SIGNS[mode]))

const ANGLES = ['0deg', '30deg', '40deg', '-30deg', '-40deg']

/** The lightest part of a colour that is still legible on the grounds that the code is drawn on. */
const LIGHTEST = 100

/** How one character of a code is drawn. */
export function createTextStyle() {
  const part = () => Math.floor(Math.random() * (LIGHTEST + 1))
  return { color: `rgb(${part()},${part()},${part()})`, transform: [{ skewY: pick(ANGLES) }] }
}
