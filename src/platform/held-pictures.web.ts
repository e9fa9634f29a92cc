import { isOutside, relayed } from './picture-source.web'
import { takeTurn } from './relay-turns'

/** After that a picture makes room for questions, and begins anew. */
const PATIENCE_MS = 1000
/** Another card shows most of the same pictures. */
const KEPT_MS = 10_000

/** Hosts whose pictures a page may show but not read. */
const closed = new Set<string>()

async function read(address: string, signal?: AbortSignal): Promise<Blob> {
  const response = await fetch(address, { signal, priority: 'low' })
  if (!response.ok) throw new Error(`the picture's host answered ${response.status}`)
  return response.blob()
}

function readByRelay(address: string): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const wait = () => {
      const stopper = new AbortController()
      const begin = () => {
        read(address, stopper.signal)
          .then(resolve, (error: unknown) => stopper.signal.aborted || reject(error))
          .finally(() => endTurn())
      }
      const giveWay = () => {
        stopper.abort()
        wait()
      }
      const endTurn = takeTurn({ isPicture: true, begin, patience: PATIENCE_MS, giveWay })
    }
    wait()
  })
}

export interface AskedPicture {
  uri: string
  headers?: Record<string, string>
  relay: string
}

async function fetchPicture({ uri, headers, relay }: AskedPicture): Promise<Blob> {
  if (!isOutside(uri)) return read(uri)
  const { host } = new URL(uri)
  if (!headers && !closed.has(host)) {
    try {
      return await read(uri)
    } catch {
      closed.add(host)
    }
  }
  return readByRelay(relayed(uri, headers, relay))
}

interface Held {
  uses: number
  address: Promise<string>
  /** Known once the picture is there. */
  now?: string
  data?: Blob
}

const held = new Map<string, Held>()

function hold(asked: AskedPicture): Held {
  const address = fetchPicture(asked).then((data) => {
    picture.data = data
    picture.now = URL.createObjectURL(data)
    return picture.now
  })
  const picture: Held = { uses: 0, address }
  held.set(asked.uri, picture)
  // Asked for again, it is fetched anew.
  address.catch(() => held.delete(asked.uri))
  return picture
}

/** The address of a picture that is there already. */
export const heldPicture = (uri: string): string | undefined => held.get(uri)?.now

/** Fetches a picture's bytes once for all who show it, as long as one of them does. */
export function holdPicture(asked: AskedPicture): { address: Promise<string>; release(): void } {
  const picture = held.get(asked.uri) ?? hold(asked)
  picture.uses++
  const drop = () => {
    if (picture.uses > 0 || !picture.now) return
    URL.revokeObjectURL(picture.now)
    if (held.get(asked.uri) === picture) held.delete(asked.uri)
  }
  return {
    address: picture.address,
    release() {
      picture.uses--
      if (picture.uses === 0) setTimeout(drop, KEPT_MS)
    },
  }
}
