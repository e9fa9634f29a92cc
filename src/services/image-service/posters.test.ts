/*
 * Follows a poster from the service's base64 through saveDrawnImage into a file, and through
 * changePostersState into a record. Reading compares the record with the files in the folder, so a
 * file has to exist before its poster can appear. The clock is set by hand and moves on with each
 * drawing, because the time is part of the file name. Later tests make one storage call fail and
 * check that posters and changes outlast it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { files } from '@/platform/files'
import { kvStore } from '@/platform/kv-store'
import { deletePosterFile, saveDrawnImage, smallPoster } from './poster-files'
import {
  changePostersState,
  createEmptyPostersState,
  getPostersState,
  POSTER_FOLDER,
  type PosterScope,
  withoutPoster,
  withPoster,
} from './posters'

// No test here needs photos, so the module is loaded with nothing in it.
vi.mock('@/platform/photos', () => ({}))

/**
 * The file's ending comes from these bytes, not from the "extension" that the image carries.
 */
const JPEG = Buffer.from([0xff, 0xd8, 0xff, 0xe0]).toString('base64')
const NOTE: PosterScope = { kind: 'feed', id: 'a/1' }
const WEEK: PosterScope = { kind: 'week' }

let now = Date.parse('2026-01-05')
beforeEach(async () => {
  vi.setSystemTime(++now)
  for (const key of await kvStore.keys()) await kvStore.remove(key)
  await files.remove(POSTER_FOLDER)
})

const draw = async (scope: PosterScope, base64 = JPEG) => {
  // Two drawings of one scope in the same millisecond would share a path, and withPoster would
  // keep only the later one.
  vi.setSystemTime(++now)
  const image = { base64, url: '', extension: 'jpg' as const }
  const uri = await saveDrawnImage({ uid: 'ann', scope, image })
  return { uri, fingerprint: '', styleId: 'journal', createdAt: now }
}

const add = async (scope: PosterScope) => {
  const poster = await draw(scope)
  // The file is written by now. A poster entered without one would be dropped at the next reading.
  await changePostersState('ann', scope, (state) => withPoster(state, scope, poster))
  return poster
}

it('keeps the posters of each user and thing, the newest first', async () => {
  const [first, second] = [await add(NOTE), await add(NOTE)]
  // Everything but letters, digits, "_" and "-" is replaced in the name, so "a/1" gives "a_1" and
  // opens no folder.
  expect(second.uri).toBe(`${POSTER_FOLDER}ann-feed-a_1-${now}.jpg`)
  const week = await add(WEEK)
  expect(await getPostersState('ann', NOTE)).toMatchObject({
    result: second,
    results: [second, first],
  })
  // A week has no id, so chosenIn answers null although the poster is in the list.
  expect(await getPostersState('ann', WEEK)).toMatchObject({ result: null, results: [week] })
  expect(await getPostersState('bob', NOTE)).toEqual(createEmptyPostersState())
  // The system may move the folder.
  expect(await kvStore.get('share-ai-feed-v1:ann:a/1')).not.toContain(POSTER_FOLDER)

  // The removed poster was the chosen one, so the first of the remaining results takes its place.
  await changePostersState('ann', NOTE, (state) => withoutPoster(state, NOTE, second.uri))
  expect(await getPostersState('ann', NOTE)).toMatchObject({ result: first, results: [first] })
  // The record keeps its entry, but the name is no longer in the folder's list, so both the choice
  // and the results come back without it.
  await deletePosterFile(first.uri)
  expect(await getPostersState('ann', NOTE)).toMatchObject({ result: null, results: [] })
})

it('keeps the only poster of an old record beside a new one', async () => {
  const old = await draw(NOTE)
  // Without "results" the reading makes a list of the chosen poster alone, and withPoster then
  // puts the new one before it.
  await kvStore.set('share-ai-feed-v1:ann:a/1', JSON.stringify({ result: old }))
  const next = await add(NOTE)
  expect((await getPostersState('ann', NOTE)).results).toEqual([next, old])
})

it('brings along with the next change what could not be written', async () => {
  // Drawing writes files only, so the write that fails is that of the record. The change is then
  // kept in memory under the record's key.
  vi.spyOn(kvStore, 'set').mockRejectedValueOnce(new Error('full'))
  const paid = await draw(WEEK)
  const adding = changePostersState('ann', WEEK, (state) => withPoster(state, WEEK, paid))
  await expect(adding).rejects.toThrow('full')
  // The kept change is applied first and this one on top, so a single write stores both.
  await changePostersState('ann', WEEK, (state) => ({ ...state, styleId: 'journal' }))
  // getPostersState would add the kept change from memory and show the poster even if it had never
  // been stored.
  expect(JSON.parse((await kvStore.get('calendar-week-ai-week-v1:ann')) ?? '')).toMatchObject({
    styleId: 'journal',
    results: [{ createdAt: paid.createdAt }],
  })
})

it('overwrites nothing that it could not read', async () => {
  const poster = await add(WEEK)
  // The failure comes before anything is written, and the change waits in memory like one whose
  // writing failed.
  vi.spyOn(kvStore, 'get').mockRejectedValueOnce(new Error('busy'))
  const styleId = 'cinematic'
  await expect(
    changePostersState('ann', WEEK, (state) => ({ ...state, styleId })),
  ).rejects.toThrow()
  // The stored poster is read again and the waiting style is applied to it.
  expect(await getPostersState('ann', WEEK)).toMatchObject({ styleId, results: [poster] })
})

// The first is no base64 text, the second decodes into bytes of no known picture kind. Both have
// to fail before the file is written.
it.each(['<h1>Out of order</h1>', Buffer.from('<h1>').toString('base64')])(
  'keeps no file of %j',
  async (data) => {
    await expect(draw(WEEK, data)).rejects.toThrow('incompatible_response')
    expect(await files.list(POSTER_FOLDER)).toEqual([])
  },
)

// Memory may be short when the copy is drawn, and room when it is written.
it.each(['copy', 'move'] as const)(
  'shows a poster in place of its small copy: %s',
  async (step) => {
    vi.spyOn(console, 'warn').mockReturnValue()
    // This fails at each call, but saving a poster only writes, so the poster itself still gets
    // its file.
    vi.spyOn(files, step).mockRejectedValue(new Error('no room'))
    const poster = await add(WEEK)
    // smallPoster catches the error and answers the path it was given.
    expect(await smallPoster(poster.uri)).toBe(poster.uri)
    expect((await getPostersState('ann', WEEK)).results).toEqual([poster])
  },
)
