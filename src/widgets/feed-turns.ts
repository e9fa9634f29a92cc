const DELAY_MS = 800

interface Request {
  /** Sends even what the widget already shows. */
  force?: boolean
}

/**
 * Requests for a widget come in bursts: the last of them counts, and one runs at a time. The signal
 * tells a running one that another waits for it.
 */
export function feedTurns<R extends Request>(
  name: string,
  sync: (request: R, outdated: AbortSignal) => Promise<unknown>,
): (request: R, delay?: number) => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let forced = false
  let running: AbortController | undefined
  let next: R | undefined

  async function run(request: R): Promise<void> {
    if (running) {
      next = { ...request, force: request.force || next?.force }
      running.abort()
      return
    }
    running = new AbortController()
    try {
      await sync(request, running.signal)
    } catch (error) {
      console.error(`${name} failed:`, error)
    }
    running = undefined
    const following = next
    next = undefined
    if (following) await run(following)
  }

  return (request, delay = DELAY_MS) => {
    clearTimeout(timer)
    forced ||= request.force === true
    timer = setTimeout(() => {
      const force = forced
      forced = false
      void run({ ...request, force })
    }, delay)
  }
}
