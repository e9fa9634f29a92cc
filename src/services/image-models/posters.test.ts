/*
 * Runs poster records and poster files together against the platform's key-value store and file
 * storage. A test draws a poster with saveCalendarWeekAiImage, enters it with changeAiState and
 * reads the outcome with getAiState. All of them share one clock, which moves on before each test
 * and each drawing, so that file names and createdAt differ and can be foretold. Spies make single
 * steps fail, to show what survives of a poster.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { files } from '@/platform/files'
import { kvStore } from '@/platform/kv-store'
import { deleteCalendarWeekAiFile, saveCalendarWeekAiImage, smallPoster } from './poster-files'
import {
  type AiScope,
  changeAiState,
  createEmptyAiState,
  getAiState,
  POSTER_FOLDER,
  withoutPoster,
  withPoster,
} from './posters'

vi.mock('@/platform/photos', () => ({}))

/**
 * The opening bytes of a JPEG file, enough to be taken for a picture and to be named ".jpg".
 */
const JPEG = Buffer.from([0xff, 0xd8, 0xff, 0xe0]).toString('base64')
/**
 * The slash is there on purpose: it stays in the record's key, but has to become "_" in the file
 * name.
 */
const NOTE: AiScope = { kind: 'feed', id: 'a/1' }
const WEEK: AiScope = { kind: 'week' }

let now = Date.parse('2026-01-05')
beforeEach(async () => {
  vi.setSystemTime(++now)
  // Records and files outlive a test, so both are cleared, or the lists below would hold posters
  // of the test before.
  for (const key of await kvStore.keys()) await kvStore.remove(key)
  await files.remove(POSTER_FOLDER)
})

const draw = async (scope: AiScope, base64 = JPEG) => {
  // The clock moves before the saving, so the time in the file name and createdAt are the same
  // number.
  vi.setSystemTime(++now)
  const image = { base64, url: '', extension: 'jpg' as const }
  const uri = await saveCalendarWeekAiImage({ uid: 'ann', scope, image })
  return { uri, fingerprint: '', styleId: 'journal', createdAt: now }
}

const add = async (scope: AiScope) => {
  const poster = await draw(scope)
  await changeAiState('ann', scope, (state) => withPoster(state, scope, poster))
  return poster
}

it('keeps the posters of each user and thing, the newest first', async () => {
  // The members of the list are awaited in turn, so the second is drawn one millisecond after the
  // first.
  const [first, second] = [await add(NOTE), await add(NOTE)]
  // This must come before the week's poster is drawn, since that moves "now" on.
  expect(second.uri).toBe(`${POSTER_FOLDER}ann-feed-a_1-${now}.jpg`)
  const week = await add(WEEK)
  expect(await getAiState('ann', NOTE)).toMatchObject({ result: second, results: [second, first] })
  expect(await getAiState('ann', WEEK)).toMatchObject({ result: null, results: [week] })
  expect(await getAiState('bob', NOTE)).toEqual(createEmptyAiState())
  // The system may move the folder.
  expect(await kvStore.get('share-ai-feed-v1:ann:a/1')).not.toContain(POSTER_FOLDER)

  // With the chosen poster taken out of the record, the one that is left becomes the choice.
  await changeAiState('ann', NOTE, (state) => withoutPoster(state, NOTE, second.uri))
  expect(await getAiState('ann', NOTE)).toMatchObject({ result: first, results: [first] })
  // Only the file goes here. The record still names it, yet reading must leave it out.
  await deleteCalendarWeekAiFile(first.uri)
  expect(await getAiState('ann', NOTE)).toMatchObject({ result: null, results: [] })
})

it('keeps the only poster of an old record beside a new one', async () => {
  const old = await draw(NOTE)
  // A record without "results", as the list came later; its one poster must not be lost when the
  // next is added.
  await kvStore.set('share-ai-feed-v1:ann:a/1', JSON.stringify({ result: old }))
  const next = await add(NOTE)
  expect((await getAiState('ann', NOTE)).results).toEqual([next, old])
})

it('brings along with the next change what could not be written', async () => {
  // Only the first write fails, which is the one that enters the poster.
  vi.spyOn(kvStore, 'set').mockRejectedValueOnce(new Error('full'))
  const paid = await draw(WEEK)
  const adding = changeAiState('ann', WEEK, (state) => withPoster(state, WEEK, paid))
  await expect(adding).rejects.toThrow('full')
  await changeAiState('ann', WEEK, (state) => ({ ...state, styleId: 'journal' }))
  // The raw record is read, as the point is what was stored. Only createdAt is compared, because
  // the stored path lacks the folder.
  expect(JSON.parse((await kvStore.get('calendar-week-ai-week-v1:ann')) ?? '')).toMatchObject({
    styleId: 'journal',
    results: [{ createdAt: paid.createdAt }],
  })
})

it('overwrites nothing that it could not read', async () => {
  const poster = await add(WEEK)
  // If a failed read counted as an empty record, the change would be written over the poster.
  vi.spyOn(kvStore, 'get').mockRejectedValueOnce(new Error('busy'))
  const styleId = 'cinematic'
  await expect(changeAiState('ann', WEEK, (state) => ({ ...state, styleId }))).rejects.toThrow()
  // The change is not lost either: it shows up beside the poster at the next reading.
  expect(await getAiState('ann', WEEK)).toMatchObject({ styleId, results: [poster] })
})

// The first is no base64 text; the second can be decoded, but into bytes that are no picture.
it.each(['<h1>Out of order</h1>', Buffer.from('<h1>').toString('base64')])(
  'keeps no file of %j',
  async (data) => {
    await expect(draw(WEEK, data)).rejects.toThrow('incompatible_response')
    expect(await files.list(POSTER_FOLDER)).toEqual([])
  },
)

it('keeps a poster whose small copy cannot be written, and shows it in its place', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(files, 'move').mockRejectedValue(new Error('ENOSPC: no space left on device'))
  const poster = await add(WEEK)
  // The full poster's own path comes back, so a list still has something to show.
  expect(await smallPoster(poster.uri)).toBe(poster.uri)
  expect((await getAiState('ann', WEEK)).results).toEqual([poster])
})
