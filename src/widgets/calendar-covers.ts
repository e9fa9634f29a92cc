import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { DOUBAN_IMAGE_HEADERS } from '@/constants/settings'
import { files } from '@/platform/files'
import { widgetPictureFolder } from '@/platform/home-widget'
import { reduce } from '@/platform/picture-size'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { atPresentHost, isDoubanImageUrl } from '@/utils/images'
import { Turns } from '@/utils/turns'
import { isCurrentUser } from './heatmap-feed'

const CALENDAR_COVERS_DIR = 'calendar-covers'
const WIDTH = 120
const AT_ONCE = 4
/** For all of them together. */
const PATIENCE_MS = 30_000
/** A site that says nothing for so long gets no more of it: the covers of others have their turn. */
const SITE_PATIENCE_MS = PATIENCE_MS / 2

const ADDRESS = /^https?:\/\/(?:[^/?#]*@)?([^/?#:]+)(?::\d*)?(.*)$/is

const siteOf = (url: string): string => ADDRESS.exec(url)?.[1] ?? ''

/** The address by which a cover is fetched; null for what is none. */
export function normalizeCoverUrl(address: string): string | null {
  const url = atPresentHost(address.trim())
  const [, host, path = ''] = ADDRESS.exec(url) ?? []
  if (!host) return null
  if (!isDoubanImageUrl(url)) return url
  return `https://${host.toLowerCase().replace(/^img3\./, 'img2.')}${path}`
}

const FILE_NAME_LENGTH = 16

export const getCoverFilename = (url: string): string =>
  `${bytesToHex(md5(utf8ToBytes(url))).slice(0, FILE_NAME_LENGTH)}.jpg`

async function fetchCover(url: string, path: string, signal: AbortSignal): Promise<void> {
  const whole = `${files.cache}cw_tmp_${getCoverFilename(url)}`
  try {
    const headers = isDoubanImageUrl(url) ? DOUBAN_IMAGE_HEADERS : undefined
    await files.download(url, whole, { headers, signal })
    await files.move(await reduce(whole, WIDTH), path)
  } finally {
    await files.remove(whole)
  }
}

interface WidgetCovers {
  /** Nothing for a cover that is not there. */
  fileOf(address: string): string | undefined
  /** Fetches what is not there; answers whether anything came. What fails is tried the next time. */
  fetchMissing(outdated?: AbortSignal): Promise<boolean>
  /** Clears away what no day shows any more. */
  removeOthers(): Promise<void>
}

/** Small copies of covers, where the widget finds them. */
export async function coversFor(addresses: readonly string[], uid: string): Promise<WidgetCovers> {
  const folder = `${await widgetPictureFolder()}${CALENDAR_COVERS_DIR}/`
  const there = await files.list(folder)
  const ready = new Set(there.filter(({ size }) => size > 0).map(({ name }) => name))
  const urls = new Set(addresses.map(normalizeCoverUrl).filter((url) => url !== null))
  const wanted = new Set([...urls].map(getCoverFilename))

  return {
    fileOf(address) {
      const url = normalizeCoverUrl(address)
      const name = url ? getCoverFilename(url) : ''
      return ready.has(name) ? name : undefined
    },
    async fetchMissing(outdated) {
      const missing = [...urls].filter((url) => !ready.has(getCoverFilename(url)))
      if (missing.length === 0) return false
      const before = ready.size
      const giveUp = new AbortController()
      const timer = setTimeout(() => giveUp.abort(), PATIENCE_MS)
      outdated?.addEventListener('abort', () => giveUp.abort())
      // Whoever signs out must not wait until the last of their covers has come.
      const stop = store.sub(userInfoAtom, () => {
        if (!isCurrentUser(uid)) giveUp.abort()
      })
      const silent = new Set<string>()
      const bring = async (url: string) => {
        const site = siteOf(url)
        if (giveUp.signal.aborted || silent.has(site)) return
        const ask = new AbortController()
        const leave = () => ask.abort()
        giveUp.signal.addEventListener('abort', leave)
        const patience = setTimeout(() => {
          silent.add(site)
          leave()
        }, SITE_PATIENCE_MS)
        const name = getCoverFilename(url)
        await fetchCover(url, folder + name, ask.signal).then(
          () => ready.add(name),
          (error: unknown) => console.warn('[widget cover]:', error),
        )
        clearTimeout(patience)
      }
      const turns = new Turns(AT_ONCE)
      // The latest days come first.
      await Promise.all(missing.map((url) => turns.take(() => bring(url))))
      clearTimeout(timer)
      stop()
      return ready.size > before
    },
    async removeOthers() {
      const old = there.filter(({ name }) => name.endsWith('.jpg') && !wanted.has(name))
      await Promise.allSettled(old.map(({ path }) => files.remove(path)))
    },
  }
}
