/*
 * Closes one of two accounts on a device full of leftovers and checks what is gone and what stays.
 * Rows, keys, files and posters are laid out for both owners, and a sync of the closed account is
 * kept open while forgetAccount runs. Afterwards the raw database files are searched as well as
 * the tables. At the end the second account is closed, too.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it, vi } from 'vitest'
import { TABLE_NAMES } from '@/db/schema'
import { nmSync, setSyncTransport } from '@/db/sync'
import { addItems, databaseWith, ME } from '@/db/test-database'
import { files } from '@/platform/files'
import { kvStore } from '@/platform/kv-store'
import { setSqliteFolder } from '@/platform/sqlite.node'
import { POSTER_FOLDER, SMALL_POSTER_FOLDER } from '@/services/image-service/posters'
import { forgetAccount } from './forget-account'

vi.mock('@/platform/image-cache', () => ({ clearImageCache: async () => {} }))

const folder = mkdtempSync(join(tmpdir(), 'nomra-forget-'))
// Must come before databaseWith opens the database in the test: filesWith looks for its files in
// this folder.
setSqliteFolder(folder)
afterAll(() => rmSync(folder, { recursive: true }))

const GONE = 'e0a1b2c3d4e5f60718293a4b'
/**
 * Searches the bytes of the files and not the rows, so it also finds text that a deleted row has
 * left behind in the database file, which no query would show.
 */
const filesWith = (text: string) =>
  readdirSync(folder).filter((name) => readFileSync(join(folder, name)).includes(text))

it('leaves nothing of a closed account, and everything of the others', async () => {
  const database = await databaseWith([{ id: 'mine' }])
  // A text found nowhere else in the test, so each file that holds it holds something of the
  // closed account.
  const secret = '只属于离开的人'
  // Long texts lie in pages of their own.
  await addItems(database, [{ id: 'theirs', owner: GONE, desc: secret.repeat(3000) }])
  await addItems(database, [{ id: 'also-theirs', owner: GONE, title: secret }])
  // Both owners get a key of the same form with different values, so a removal that went by the
  // form alone would show.
  await database.setValue(`user_${GONE}_lastPulledAt`, 5)
  await database.setValue(`user_${ME}_lastPulledAt`, 7)
  // Its name tells no owner, and other accounts may have rows in it.
  writeFileSync(join(folder, 'NmData-damaged-1.db'), secret)
  for (const key of [
    `letterboxd_synced_guids_${GONE}`,
    'item-episode-theirs',
    'item-play-theirs',
    'item-detail-douban-1',
    'item-episode-mine',
    'nm_user_setting',
  ]) {
    await kvStore.set(key, '1')
  }
  // The draft's key names nobody; the owner stands only in the value. It is therefore emptied by
  // its content, not removed by its key.
  await kvStore.set('draftFeed', JSON.stringify({ feed: secret, owner: GONE }))
  await files.write(`${files.documents}nomra_${GONE}_1.zip`, secret)
  await files.write(`${files.documents}nomra_${ME}_1.zip`, 'mine')
  // None of these paths holds an id, so they can't be told apart by owner and are all expected to
  // go.
  const leftovers = [
    `${files.documents}Nomra记录_2026-12-31.csv`,
    `${files.cache}Nomra记录_2027-01-01.csv.part`,
    `${files.cache}Print/notes.pdf`,
    `${files.cache}DocumentPicker/export.zip`,
    `${files.cache}Camera/ticket.jpg`,
    `${files.cache}ImagePicker/portrait.jpg`,
    `${files.cache}ImageManipulator/page.jpg`,
    `${files.cache}backup/NmData.db`,
    `${files.cache}restore/NmData.db`,
  ]
  for (const path of leftovers) await files.write(path, secret)
  // The same names for both owners, but for the id: only the id may decide which poster is
  // removed.
  for (const uid of [GONE, ME]) {
    for (const folder of [POSTER_FOLDER, SMALL_POSTER_FOLDER]) {
      await files.write(`${folder}${uid}-week-1.jpg`, secret)
    }
  }
  // Proves that the search can find the text at all; without this, the empty results further down
  // would mean little.
  expect(filesWith(secret)).toContain('NmData.db')

  // A sync of theirs is under way, and its answer brings one more row.
  let answer = () => {}
  // The transport answers only when the test calls `answer`, or fails when the sync is aborted, so
  // the test decides when the late row arrives.
  setSyncTransport({
    sync: (_, signal) =>
      new Promise((resolve, reject) => {
        const rows = { user_items: [{ id: 'late', title: secret }] }
        answer = () => resolve({ code: 200, data: { time: 9, more: false, rows, deleted: {} } })
        // A promise settles once: after an abort has rejected it, a later `answer` changes
        // nothing.
        signal.addEventListener('abort', () => reject(new Error('aborted')))
      }),
    push: async () => null,
  })
  // Not awaited here, as the answer comes only after the account is forgotten.
  const syncing = nmSync(database, GONE)
  await forgetAccount(database, GONE)
  // The row 'late' is offered once everything has been removed; the checks of the tables and files
  // would find it, had it been written.
  answer()
  expect((await syncing).success).toBe(false)

  for (const table of TABLE_NAMES) {
    // SQL takes no bound parameter for a table's name, so it is put into the text; the owner is
    // bound.
    expect(await database.raw(`SELECT id FROM ${table} WHERE owner = ?`, [GONE])).toEqual([])
  }
  expect(filesWith(GONE)).toEqual([])
  // The damaged copy outlasts the first closing, while the other account still has its row.
  expect(filesWith(secret)).toEqual(['NmData-damaged-1.db'])
  expect(await database.raw('SELECT id FROM user_items')).toEqual([{ id: 'mine' }])
  expect(await database.getValue(`user_${ME}_lastPulledAt`)).toBe(7)
  const keys = ['draftFeed', 'item-episode-mine', 'nm_user_setting']
  // Gone are the key with the closed id, the two named after the work 'theirs' and the cached
  // 'item-detail-' one. Sorting makes the order of the store irrelevant.
  expect((await kvStore.keys()).sort()).toEqual(keys)
  // An empty string in JSON: the key stays and the draft's text is gone.
  expect(await kvStore.get('draftFeed')).toBe('""')
  const namesIn = async (folder: string) => (await files.list(folder)).map(({ name }) => name)
  for (const path of leftovers) expect(await files.info(path), path).toBeNull()
  expect(await namesIn(files.documents)).toEqual([`nomra_${ME}_1.zip`])
  expect(await namesIn(POSTER_FOLDER)).toEqual([`${ME}-week-1.jpg`])
  expect(await namesIn(SMALL_POSTER_FOLDER)).toEqual([`${ME}-week-1.jpg`])

  // With the last account closed, the damaged copy has to go as well.
  await forgetAccount(database, ME)
  expect(filesWith(secret)).toEqual([])
})
