import { DOUBAN_IMAGE_HEADERS, RELAY_URL } from '@/constants/settings'
import { kvStore } from '@/platform/kv-store'
import { localPicture, readLeftEdge } from '@/platform/picture-pixels'
import { atPresentHost, isDoubanImageUrl } from '@/utils/images'
import { Turns } from '@/utils/turns'

/** Its owner sets it when the answer is of no use any more. */
export interface AbortToken {
  aborted: boolean
}

/** True for dark text; null when the picture could not be read. */
export type SpineContrast = boolean | null

interface Examination {
  /** It is left out once none of them wants to know. */
  askers: Set<AbortToken>
  answer: Promise<SpineContrast>
}

const STORAGE_KEY = '@nm_spine_contrast_v1'
const CAPACITY = 2000
const WRITE_DELAY_MS = 500
const SAMPLE = { width: 12, height: 48 }
/** Of the cover's height: what a spine shows of it. */
const EDGE = 0.22

/** The light of each 8-bit sRGB component. */
const LINEAR = Array.from({ length: 256 }, (_, i) => {
  const share = i / 255
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
})
const light = (component: number | undefined): number => LINEAR[component ?? 0] ?? 0

/** Whether black has more contrast than white to these RGBA bytes, on the geometric mean. */
export function prefersDarkText(pixels: ArrayLike<number>): boolean {
  let score = 0
  for (let i = 0; i + 2 < pixels.length; i += 4) {
    const luminance =
      0.2126 * light(pixels[i]) + 0.7152 * light(pixels[i + 1]) + 0.0722 * light(pixels[i + 2])
    score += Math.log((luminance + 0.05) / 0.05) - Math.log(1.05 / (luminance + 0.05))
  }
  return score >= 0
}

/** The least recently used first. */
const cache = new Map<string, boolean>()
let writeTimer: ReturnType<typeof setTimeout> | undefined
let loading: Promise<void> | undefined
let loaded = false

const newDesk = () => ({ pending: new Map<string, Examination>(), turns: new Turns(2) })
/** What is being examined. Clearing sets up a new one; examinations under way end at the old one. */
let desk = newDesk()

async function writeCache(): Promise<void> {
  const stored = Object.fromEntries([...cache].map(([uri, isDark]) => [uri, isDark ? 1 : 0]))
  // Nothing is lost with it but the time to read the covers again.
  await kvStore.set(STORAGE_KEY, JSON.stringify(stored)).catch(() => undefined)
}

function setContrastCache(uri: string, isDark: boolean, isNew = true): void {
  const oldest = cache.keys().next().value
  if (!cache.delete(uri) && cache.size >= CAPACITY && oldest !== undefined) cache.delete(oldest)
  cache.set(uri, isDark)
  if (!isNew) return
  clearTimeout(writeTimer)
  writeTimer = setTimeout(writeCache, WRITE_DELAY_MS)
}

export function getCachedSpineContrast(uri: string): SpineContrast {
  const isDark = cache.get(uri)
  if (isDark === undefined) return null
  setContrastCache(uri, isDark, false)
  return isDark
}

const ANSWERS = new Map<unknown, boolean>([
  [1, true],
  [true, true],
  [0, false],
  [false, false],
])

async function readCache(): Promise<void> {
  try {
    const stored: unknown = JSON.parse((await kvStore.get(STORAGE_KEY)) ?? 'null')
    if (typeof stored !== 'object' || stored === null) return
    for (const [uri, value] of Object.entries(stored)) {
      const isDark = ANSWERS.get(value)
      if (isDark !== undefined && !cache.has(uri)) setContrastCache(uri, isDark, false)
    }
  } catch {
    // The covers are read again.
  }
}

/** Brings back what earlier runs have found out. */
export function hydrateSpineContrastCache(): Promise<void> {
  if (loaded) return Promise.resolve()
  if (!loading) {
    const load = readCache().then(() => {
      // It may have been cleared meanwhile.
      if (loading !== load) return
      loaded = true
      loading = undefined
    })
    loading = load
  }
  return loading
}

async function calculateSpineContrast(uri: string, isLeft: () => boolean): Promise<SpineContrast> {
  if (!loaded) {
    await hydrateSpineContrastCache()
    const known = getCachedSpineContrast(uri)
    if (known !== null) return known
  }
  if (isLeft()) return null
  const headers = isDoubanImageUrl(uri) ? DOUBAN_IMAGE_HEADERS : undefined
  const picture = await localPicture(atPresentHost(uri), headers, RELAY_URL)
  if (!picture || isLeft()) return null
  const edgeOf = (width: number, height: number) => Math.min(width, Math.max(1, EDGE * height))
  const pixels = await readLeftEdge(picture, edgeOf, SAMPLE.width, SAMPLE.height)
  return pixels && prefersDarkText(pixels)
}

function examine(uri: string): Examination {
  const own = desk
  const askers = new Set<AbortToken>()
  const isLeft = () => [...askers].every(({ aborted }) => aborted)
  const answer = own.turns.take(async () => {
    try {
      if (own !== desk || isLeft()) return null
      const isDark = await calculateSpineContrast(uri, isLeft)
      // The cache was cleared: what is stored may not be known yet and must not be replaced.
      if (isDark !== null && own === desk) setContrastCache(uri, isDark)
      return isDark
    } finally {
      own.pending.delete(uri)
    }
  })
  const examination = { askers, answer }
  own.pending.set(uri, examination)
  return examination
}

/** Whether dark text reads best on the left edge of a cover that has been shown. */
export async function getSpineContrast(
  uri: string,
  { signal = { aborted: false } }: { signal?: AbortToken } = {},
): Promise<SpineContrast> {
  const known = getCachedSpineContrast(uri)
  if (known !== null) return known
  if (signal.aborted) return null
  const { askers, answer } = desk.pending.get(uri) ?? examine(uri)
  askers.add(signal)
  return answer
}

/** Forgets everything in memory; the stored copy stays. */
export function clearSpineContrastCache(): void {
  clearTimeout(writeTimer)
  cache.clear()
  desk = newDesk()
  loaded = false
  loading = undefined
}
