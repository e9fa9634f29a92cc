const DELAY_MS = 800

interface Request {
  /** Sends even what the widget already shows. */
  force?: boolean
}

/** Requests for a widget come in bursts: the last of them counts, and one runs at a time. */
export function feedTurns<R extends Request>(
  name: string,
  sync: (request: R) => Promise<unknown>,
): (request: R, delay?: number) => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let forced = false
  let running = false
  let next: R | undefined

  async function run(request: R): Promise<void> {
    if (running) {
      next = { ...request, force: request.force || next?.force }
      return
    }
    running = true
    try {
      await sync(request)
    } catch (error) {
      console.error(`${name} failed:`, error)
    }
    running = false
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
