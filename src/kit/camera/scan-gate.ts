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
  private last = ''
  private seenAt = 0

  /** The ticket to ask the server for; null when there is nothing to do. */
  enter(text: string, now: number): string | null {
    const ticket = readTicket(text)
    if (!ticket) return null
    const inView = ticket === this.last && now - this.seenAt < AWAY_MS
    if (ticket === this.last) this.seenAt = now
    if (this.running || inView) return null
    this.running = true
    this.last = ticket
    this.seenAt = now
    return ticket
  }

  /** The request has failed, and the user knows. */
  leave(): void {
    this.running = false
  }

  /** The next code is shown on purpose, whichever it is. */
  forget(): void {
    this.last = ''
  }
}
