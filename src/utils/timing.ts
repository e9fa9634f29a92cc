/** Runs fn once the calls have paused for ms milliseconds, with the arguments of the latest. */
export function debounce<Args extends unknown[]>(
  fn: (...args: Args) => void,
  ms: number,
): (...args: Args) => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args) => {
    clearTimeout(timer)
    timer = setTimeout(() => fn(...args), ms)
  }
}

export const sleep = (ms: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, ms))

const LONGEST_STRETCH_MS = 8

/** For long work in a loop: awaited at every turn, it now and then lets the screen answer. */
export function createPauses(): () => Promise<void> | undefined {
  let began = Date.now()
  return () => {
    if (Date.now() - began < LONGEST_STRETCH_MS) return undefined
    return sleep(0).then(() => {
      began = Date.now()
    })
  }
}
