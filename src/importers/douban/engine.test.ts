/*
 * Runs the Douban sync from feed to database with the calls to the site replaced and the delay
 * between pages removed. The fake site answers from `site.marks`, logs list requests in
 * `site.asked` and gives way to `site.answer` where that returns something. Tests start with an
 * empty `doubanLastGuid`, so "auto" means a full run until one has succeeded.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { Database } from '@/db/database'
import { databaseWith, ME } from '@/db/test-database'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { startDoubanSync } from './engine'
import { douban } from './state'

interface Mark {
  id: number
  type: string
  status: string
  /** Days ago. */
  age: number
}

/** What Douban holds, the newest first, and what it was asked. */
const site = vi.hoisted(() => ({
  marks: [] as Mark[],
  asked: [] as string[],
  answer: undefined as ((list: string) => unknown) | undefined,
}))

const DAY = 86_400_000
const VERBS: Record<string, string> = { mark: '想看', doing: '在看', done: '看过' }

// Vitest moves this call above the imports, so `site` has to come from `vi.hoisted` to exist in
// time. The spread comes first, or the real exports would replace the fakes.
vi.mock('@/search/sites/douban-mobile', async (original) => ({
  ...(await original<object>()),
  PAGE_DELAY: 0,
  // Names three marks at most, so four newer ones push the last seen guid out. The verb and the
  // link are what rss.ts reads status and category from.
  getDoubanRss: async () => {
    const other = site.answer?.('rss')
    if (other !== undefined) return other
    const items = site.marks
      .slice(0, 3)
      .map(
        ({ id, type, status }) =>
          `<item><guid>${id} ${status}</guid><title>${VERBS[status]}它</title>` +
          `<link>https://${type}.douban.com/subject/${id}/</link></item>`,
      )
    return `<rss><channel>${items.join('')}</channel></rss>`
  },
  getDoubanInterests: async (_: string, type: string, status: string, start: number) => {
    site.asked.push(`${type} ${status} ${start}`)
    const other = site.answer?.(`${type} ${status}`)
    if (other !== undefined) return other
    const all = site.marks.filter((mark) => mark.type === type && mark.status === status)
    // Two marks a page: five finished films take requests at 0, 2 and 4.
    const interests = all.slice(start, start + 2).map(({ id, age }) => ({
      id,
      status,
      create_time: new Date(Date.now() - age * DAY).toISOString(),
      subject: { id: String(id), title: `${type} ${id}` },
    }))
    return { total: all.length, interests }
  },
}))

/**
 * A higher id is a newer mark by default: 7 is 93 days old, 1 is 99.
 */
const mark = (id: number, type = 'movie', status = 'done', age = 100 - id): Mark => ({
  id,
  type,
  status,
  age,
})

let database: Database
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  database = await databaseWith()
  await store.set(userInfoAtom, { uid: ME })
  await store.set(importSettingAtom, {
    doubanUserId: 'lin',
    doubanLastGuid: '',
    doubanLastSyncAt: '',
  })
  store.set(userConfigAtom, { syncedUid: ME, syncStatus: 0 })
  site.answer = undefined
  site.asked = []
  site.marks = [
    mark(7, 'book', 'mark'),
    mark(6),
    mark(5),
    mark(4),
    mark(3, 'book'),
    mark(2),
    mark(1),
  ]
})

/**
 * Joins the sorted `did` values, so "37" means works 3 and 7; legible only while ids have one
 * digit.
 */
const titles = async (): Promise<string> =>
  (await database.get('user_items').query().fetch())
    .map(({ did }) => did)
    .sort()
    .join('')
const lastGuid = () => store.get(importSettingAtom).doubanLastGuid

it('brings everything page by page, then only what is new', async () => {
  expect(await startDoubanSync(database)).toMatchObject({ added: 7 })
  expect([await titles(), lastGuid()]).toEqual(['1234567', '7 mark'])
  expect(site.asked.filter((list) => list.startsWith('movie done'))).toEqual([
    'movie done 0',
    'movie done 2',
    'movie done 4',
  ])

  site.asked = []
  expect(await startDoubanSync(database)).toMatchObject({ added: 0, skipped: 0 })
  expect(site.asked).toEqual([])

  // The page holds 8 and 6; 6 is older than the last run less its margin of a day, so no second
  // page is asked for.
  site.marks.unshift(mark(8, 'movie', 'done', 0))
  expect(await startDoubanSync(database)).toMatchObject({ added: 1 })
  expect([site.asked, await titles(), lastGuid()]).toEqual([['movie done 0'], '12345678', '8 done'])
})

it('reads back to the last run when more is new than the feed can name', async () => {
  await startDoubanSync(database)
  // All are under two hours old, within the margin. The film pages are 13 and 12, 11 and 10, then
  // 6 and 5, whose age ends the reading.
  const films = [5, 4, 3, 2].map((age, i) => mark(13 - i, 'movie', 'done', age / 100))
  site.marks.unshift(...films, mark(9, 'book', 'done', 0.06))
  site.asked = []
  expect(await startDoubanSync(database)).toMatchObject({ added: 5 })
  expect(site.asked.filter((list) => list.startsWith('movie done'))).toHaveLength(3)
  expect(site.asked.filter((list) => list.startsWith('book done'))).toHaveLength(1)
})

it('keeps what it had when the way breaks off, and brings the rest the next time', async () => {
  site.answer = (list) => {
    if (list === 'movie done') throw new Error('offline')
  }
  await expect(startDoubanSync(database)).rejects.toThrow('offline')
  // Books are saved before films are fetched, so 3 and 7 stay. The guid is stored only at the end,
  // which makes the next run a full one again.
  expect([await titles(), lastGuid(), douban.get().stage]).toEqual(['37', '', 'failed'])
  site.answer = undefined
  expect(await startDoubanSync(database)).toMatchObject({ added: 5, skipped: 2 })
  expect([await titles(), lastGuid()]).toEqual(['1234567', '7 mark'])
})

it('leaves the history to the first full run when an automatic one comes before it', async () => {
  // Without a last guid each list named by the feed is read for one page: 7 from one, 6 and 5 from
  // the other. The guid stays empty, or the older four would never be fetched.
  expect(await startDoubanSync(database, 'incremental')).toMatchObject({ added: 3 })
  expect(lastGuid()).toBe('')
  expect(await startDoubanSync(database)).toMatchObject({ added: 4 })
})

// The feed case needs "incremental": a full run only logs a feed that fails and goes on.
it.each([
  ['a list', (list: string) => (list === 'movie done' ? { code: 'login' } : undefined), 'auto'],
  [
    'the feed',
    (list: string) => (list === 'rss' ? '<html>login</html>' : undefined),
    'incremental',
  ],
] as const)('fails with a page to sign in in the place of %s', async (_, answer, mode) => {
  site.answer = answer
  await expect(startDoubanSync(database, mode)).rejects.toThrow(TypeError)
  expect([lastGuid(), store.get(importSettingAtom).doubanLastSyncAt]).toEqual(['', ''])
})

it('ends when a list repeats its page for ever', async () => {
  // A null subject yields no entry, so no date can end the loop, and the total is far off: only
  // the comparison with the page before does.
  const interests = [{ id: 1, subject: null }]
  site.answer = (list) => (list === 'movie done' ? { total: 1e9, interests } : undefined)
  await startDoubanSync(database)
  expect(site.asked.filter((list) => list.startsWith('movie done'))).toHaveLength(2)
})

it('fails without an account, and never shows that it runs', async () => {
  await store.set(importSettingAtom, { doubanUserId: ' ' })
  await expect(startDoubanSync(database)).rejects.toThrow('not configured')
  expect(douban.get()).toMatchObject({ running: false, stage: 'failed' })
})
