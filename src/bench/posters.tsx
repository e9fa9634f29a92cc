/*
 * Measures a poster history of 200 large pictures: reading its state, against listing the folder,
 * and scrolling through the page that shows it. Files and state are made on first need and shared
 * by both measurements through one promise, so their cost falls outside the figures.
 */
import type { Database } from '@/db/database'
import { DrawnPostersPage } from '@/pages/share/drawn-posters/DrawnPostersPage'
import { DRAWN_TEMPLATE_ID } from '@/pages/share/drawn-posters/source'
import { files } from '@/platform/files'
import { smallPoster } from '@/services/image-service/poster-files'
import {
  changePostersState,
  getPostersState,
  POSTER_FOLDER,
  type PosterScope,
  SMALL_POSTER_FOLDER,
} from '@/services/image-service/posters'
import { OWNER } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { nextFrame, onStage } from './stage'

const POSTERS = 200
const [WIDTH, HEIGHT] = [2048, 3072]
const SCOPE: PosterScope = { kind: 'shared-list', id: 'bench' }

/**
 * The many coloured rectangles give the JPEG some detail; a plain area would shrink to a file far
 * smaller than a real picture's.
 */
async function drawPicture(): Promise<Uint8Array<ArrayBuffer>> {
  const canvas = new OffscreenCanvas(WIDTH, HEIGHT)
  const context = canvas.getContext('2d')
  for (let i = 0; context && i < 5000; i += 1) {
    context.fillStyle = `hsl(${i * 7} 60% 60%)`
    // The steps are larger than a rectangle and wrap at the edges, which scatters them: i = 3
    // lands at 2991 % 2048 = 943 across and 4227 % 3072 = 1155 down.
    context.fillRect((i * 997) % WIDTH, (i * 1409) % HEIGHT, 90, 60)
  }
  const picture = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  return new Uint8Array(await picture.arrayBuffer())
}

/**
 * Draws one picture and copies it 199 times, as drawing each would take far longer. The state
 * comes last, when the files it names are there.
 */
async function drawHistory(): Promise<void> {
  const names = Array.from({ length: POSTERS }, (_, i) => `${OWNER}-${i}.jpg`)
  const [first = ''] = names
  await files.write(POSTER_FOLDER + first, await drawPicture())
  // Has to finish before the loop, which copies from the small folder as well.
  await smallPoster(POSTER_FOLDER + first)
  for (const name of names.slice(1)) {
    for (const folder of [POSTER_FOLDER, SMALL_POSTER_FOLDER]) {
      await files.copy(folder + first, folder + name)
    }
  }
  const results = names.map((uri) => ({ uri, fingerprint: '', styleId: '', createdAt: 0 }))
  await changePostersState(OWNER, SCOPE, (state) => ({ ...state, results }))
}

let history: Promise<void> | undefined

const withHistory = async (work: () => Promise<unknown>): Promise<number> => {
  // The promise is stored before it is awaited, so a second caller waits for the same files
  // instead of making them again.
  history ??= drawHistory()
  await history
  return duration(work)
}

const PAGE = (
  <DrawnPostersPage
    name="bench"
    cards={{ templates: [], chosen: DRAWN_TEMPLATE_ID, onChoose: () => {} }}
    source={{ scope: SCOPE, board: null, describe: () => null }}
  />
)

const POSTER = '[data-testid="ai-poster"]'
const STRIDE = 100

async function fling(database: Database): Promise<number> {
  // Empty work: the call is there for the files, and its time is dropped.
  await withHistory(async () => {})
  const isShown = () => document.querySelector(POSTER) !== null
  return onStage(database, PAGE, isShown, () =>
    longestTask(async () => {
      let list = document.querySelector(POSTER)
      // Climbs from the first poster to the nearest ancestor with something to scroll. Heights are
      // rounded, so an excess of one pixel, 801 in 800, does not count.
      while (list && list.scrollHeight <= list.clientHeight + 1) list = list.parentElement
      // Stops a pixel short of the end, since a fractional `scrollTop` may never add up to the
      // full height and the loop would go on for ever.
      while (list && list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
        list.scrollBy(0, STRIDE)
        await nextFrame()
      }
    }),
  )
}

export const POSTER_MEASUREMENTS: Measurement[] = [
  {
    name: 'Posters: reading a history',
    run: () => withHistory(() => getPostersState(OWNER, SCOPE)),
    bare: () => withHistory(() => files.list(POSTER_FOLDER)),
    most: 3,
  },
  { name: 'Posters: longest task of a fling', run: fling, most: 50, runs: 5 },
]
