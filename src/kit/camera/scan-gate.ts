const TICKET = /^[a-z2-7]{26}$/

/** The sign-in ticket that a code holds; null for codes of anything else. */
export function readTicket(text: string): string | null {
  const ticket = text.trim().toLowerCase()
  return TICKET.test(ticket) ? ticket : null
}

/** A code that has not been seen for so long has left the picture. */
const AWAY_MS = 2000

/**
 * A camera reports a code many times a second. This decides which of the sightings is worth a
 * request: one at a time, and one for each code. After a failure the code may be shown again; while
 * it merely stays in view, the user would get one alert after the other.
 */
export class ScanGate {
  private running = false
  /** When the codes that have had their turn were last in view. */
  private readonly seenAt = new Map<string, number>()

  /**
   * The code to ask for, or null when there is nothing to do. Of several in view only the first can be
   * asked for; the others have had their turn with it.
   */
  enter(code: string, now: number, beside: readonly string[] = []): string | null {
    const inView = [code, ...beside]
    const seenAt = this.seenAt.get(code)
    const isNew = seenAt === undefined || now - seenAt >= AWAY_MS
    const asks = isNew && !this.running
    for (const each of inView) {
      if (asks || this.seenAt.has(each)) this.seenAt.set(each, now)
    }
    if (!asks) return null
    this.running = true
    return code
  }

  /** The request has failed, and the user knows. */
  leave(): void {
    this.running = false
  }

  /** This code is shown on purpose, even if it was in view before. */
  forget(code: string): void {
    this.seenAt.delete(code)
  }

  /** Nothing was looked at for a while: what was in view then still is. */
  wake(now: number): void {
    for (const code of this.seenAt.keys()) this.seenAt.set(code, now)
  }
}
