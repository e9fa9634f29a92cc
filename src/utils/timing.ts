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

/** Once the screen has drawn, or soon where there is no screen (and in pages out of sight). */
export function afterFrame(work: () => void): void {
  let done = false
  const once = () => {
    if (done) return
    done = true
    clearTimeout(timer)
    work()
  }
  const timer = setTimeout(once, 50)
  if (typeof requestAnimationFrame === 'function') requestAnimationFrame(once)
  else setTimeout(once, 0)
}
