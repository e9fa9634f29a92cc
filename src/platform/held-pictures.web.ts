import { newCanvas } from './canvas.web'
import { PIXELS_PER_POINT } from './capture-scale'
import { isOutside, pictureSource, relayed } from './picture-source.web'
import { PICTURE_PATIENCE_MS, takeTurn } from './relay-turns'

/** Another card shows most of the same pictures. */
const KEPT_MS = 10_000

const ask = (address: string, signal?: AbortSignal): Promise<Response> =>
  fetch(address, { signal, priority: 'low' })

async function contentOf(response: Response): Promise<Blob> {
  if (!response.ok) throw new Error(`the picture's host answered ${response.status}`)
  return response.blob()
}

/** Many hosts let pages show their pictures, but not read them. The first one tells. */
const isOpen = new Map<string, Promise<boolean>>()

/** Null from a host that must be asked by the relay. */
async function readDirectly(address: string): Promise<Blob | null> {
  const { host } = new URL(address)
  const known = isOpen.get(host)
  if (known) return (await known) ? contentOf(await ask(address)) : null
  const first = ask(address)
  const open = first.then(
    () => true,
    () => false,
  )
  isOpen.set(host, open)
  return (await open) ? contentOf(await first) : null
}

/** Whoever has left a card must not wait for its covers before those of the next screen. */
function readByRelay(address: string, isWanted: () => boolean): Promise<Blob> {
  return new Promise((resolve, reject) => {
    let stopper: AbortController
    const begin = () => {
      stopper = new AbortController()
      const { signal } = stopper
      const read = async () => {
        if (!isWanted()) throw new Error('nobody shows the picture any more')
        return contentOf(await ask(address, signal))
      }
      // Its first user is counted right after it has been asked for.
      Promise.resolve()
        .then(read)
        .then(resolve, (error: unknown) => signal.aborted || reject(error))
        .finally(() => signal.aborted || endTurn())
    }
    const giveWay = () => stopper.abort()
    const endTurn = takeTurn({ isPicture: true, begin, patience: PICTURE_PATIENCE_MS, giveWay })
  })
}

interface AskedPicture {
  uri: string
  /** Of its box, in points. */
  size: { width: number; height: number }
  headers?: Record<string, string>
  relay: string
}

async function fetchPicture(
  { uri, headers, relay }: AskedPicture,
  isWanted: () => boolean,
): Promise<Blob> {
  if (!isOutside(uri)) return contentOf(await ask(uri))
  const { byRelay } = pictureSource(uri, headers, relay)
  const picture = byRelay ? null : await readDirectly(uri)
  return picture ?? readByRelay(relayed(uri, headers, relay), isWanted)
}

/** A picture that is not much larger is better left alone. */
const MOST_SCALE = 0.7

/** Hundreds of whole covers would be slow to draw. What the box cannot show is left out. */
async function reduce(data: Blob, { width, height }: AskedPicture['size']): Promise<Blob> {
  const picture = await createImageBitmap(data)
  const scale = PIXELS_PER_POINT * Math.max(width / picture.width, height / picture.height)
  const [wide, high] = [picture.width * scale, picture.height * scale].map(Math.ceil)
  try {
    if (!wide || !high || scale > MOST_SCALE) return data
    const { canvas, context } = newCanvas(wide, high, false)
    context.drawImage(picture, 0, 0, wide, high)
    const type = data.type === 'image/jpeg' ? data.type : 'image/webp'
    return await canvas.convertToBlob({ type, quality: 0.85 })
  } finally {
    picture.close()
  }
}

let reducing: Promise<unknown> = Promise.resolve()

/** One after the other: unpacked, each takes megabytes. */
function reduceInTurn(data: Blob, size: AskedPicture['size']): Promise<Blob> {
  // Drawings can be shown but not read in this way.
  const next = reducing.then(() => reduce(data, size)).catch(() => data)
  reducing = next
  return next
}

interface Held {
  uses: number
  address: Promise<string>
  /** Known once the picture is there. */
  now?: string
  data?: Blob
}

const held = new Map<string, Held>()

type Named = Pick<AskedPicture, 'uri' | 'size'>

const nameOf = ({ uri, size }: Named): string => `${size.width} ${size.height} ${uri}`

function hold(asked: AskedPicture): Held {
  const name = nameOf(asked)
  const address = fetchPicture(asked, () => picture.uses > 0)
    .then((data) => reduceInTurn(data, asked.size))
    .then((data) => {
      picture.data = data
      picture.now = URL.createObjectURL(data)
      return picture.now
    })
  const picture: Held = { uses: 0, address }
  held.set(name, picture)
  // Asked for again, it is fetched anew.
  address.catch(() => held.delete(name))
  return picture
}

/** The address of a picture that is there already. */
export const heldPicture = (asked: Named): string | undefined => held.get(nameOf(asked))?.now

/** What lies at the address of a picture. */
export const heldData = (address: string): Blob | undefined =>
  [...held.values()].find(({ now }) => now === address)?.data

/** Fetches a picture's bytes once for all who show it, as long as one of them does. */
export function holdPicture(asked: AskedPicture): { address: Promise<string>; release(): void } {
  const name = nameOf(asked)
  const picture = held.get(name) ?? hold(asked)
  picture.uses++
  const drop = (address: string) => {
    if (picture.uses > 0) return
    URL.revokeObjectURL(address)
    if (held.get(name) === picture) held.delete(name)
  }
  return {
    address: picture.address,
    release() {
      picture.uses--
      // One that never comes is not held.
      if (picture.uses === 0) setTimeout(() => picture.address.then(drop, () => {}), KEPT_MS)
    },
  }
}
