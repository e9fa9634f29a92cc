/**
 * A browser opens six connections to one host, and outside sites that say nothing hold theirs. So the
 * relay gets five at most, and the last one stays free for the app's server.
 */
const MOST = 5
/** Covers come by the dozen; a question always finds one place that they do not hold. */
const MOST_PICTURES = 4

/** After that a picture makes room for questions, and begins anew. */
export const PICTURE_PATIENCE_MS = 1000

interface Turn {
  /** One that gives way waits for its next turn. */
  isPicture?: boolean
  begin: () => void
  /** Milliseconds after which it makes room for a question that waits. */
  patience?: number
  giveWay?: () => void
}

const waiting = new Set<Turn>()
const running = new Set<Turn>()
/** Those whose patience is over, the longest first. */
const overdue = new Set<Turn>()

function end(turn: Turn): void {
  for (const turns of [waiting, running, overdue]) turns.delete(turn)
}

function begin(turn: Turn): void {
  waiting.delete(turn)
  running.add(turn)
  turn.begin()
  if (turn.patience === undefined) return
  setTimeout(() => {
    if (running.has(turn)) overdue.add(turn)
    moveOn()
  }, turn.patience)
}

/** Questions go before pictures. */
function moveOn(): void {
  const questions = [...waiting].filter(({ isPicture }) => !isPicture)
  const pictures = [...running].filter(({ isPicture }) => isPicture)
  const [next] = questions.length > 0 ? questions : waiting
  const [slowest] = overdue
  if (!next || (next.isPicture && pictures.length >= MOST_PICTURES)) return
  if (running.size < MOST) {
    begin(next)
  } else if (slowest && !next.isPicture) {
    end(slowest)
    slowest.giveWay?.()
    if (slowest.isPicture) waiting.add(slowest)
  } else {
    return
  }
  moveOn()
}

/** Begins a request to the relay as soon as there is room for it; answers how to end its turn. */
export function takeTurn(turn: Turn): () => void {
  waiting.add(turn)
  moveOn()
  return () => {
    end(turn)
    moveOn()
  }
}
