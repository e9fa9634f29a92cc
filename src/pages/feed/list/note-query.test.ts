/*
 * Checks which notes the two queries return and in what order. Each test fills a database of its
 * own through databaseOf, then asks findNotes or findTopicNotes. idsOf joins the ids with spaces,
 * so one string comparison covers membership and order at once.
 */
import { expect, test } from 'vitest'
import type { Feeds } from '@/db/models/feeds'
import { databaseWith, ME } from '@/db/test-database'
import type { NewRow } from '@/db/writer'
import { findNotes, findTopicNotes } from './note-query'

const idsOf = (notes: readonly Feeds[]) => notes.map(({ id }) => id).join(' ')

async function databaseOf(notes: Record<string, Partial<NewRow<'feeds'>>>) {
  const database = await databaseWith()
  // The note is spread last, so it can replace the default owner, as foreign does.
  const rows = Object.entries(notes).map(([id, note]) => ({ id, owner: ME, ...note }))
  await database.write((writer) => writer.insert('feeds', rows))
  return database
}

test('notes are found by what stands in them, and no sign is a wildcard', async () => {
  const database = await databaseOf({
    a: { content: 'Hello 100%', created_at: 1 },
    b: { content: 'hello 1000', created_at: 3 },
    c: { content: 'a_b', created_at: 2 },
    foreign: { content: 'Hello', owner: 'other', created_at: 9 },
  })
  const find = async (keyword: string) => idsOf(await findNotes(database, { keyword, pages: 1 }))
  // Without a keyword only owner and order count: created_at 3, 2, 1 gives b c a.
  expect(await find('')).toBe('b c a')
  expect(await find('HELLO')).toBe('b a')
  expect(await find('100%')).toBe('a')
  expect(await find('_')).toBe('c')
  expect(await find("' OR 1=1 --")).toBe('')
})

test('a span of time has the notes of their own time, then those that count by their creation', async () => {
  const database = await databaseOf({
    first: { feed_time: 100, created_at: 900 },
    last: { feed_time: 200, created_at: 900 },
    created: { feed_time: 0, created_at: 150 },
    before: { feed_time: 99, created_at: 150 },
    after: { feed_time: 0, created_at: 201 },
  })
  const range = { start: 100, end: 200 }
  // Both ends count, 100 and 200. With feed_time 0, created is judged by its created_at of 150 and
  // sorts last. A feed_time of 99 rules out before, whatever its created_at says.
  expect(idsOf(await findNotes(database, { keyword: '', range, pages: 1 }))).toBe(
    'last first created',
  )
})

test('each page adds ten notes', async () => {
  const notes = Array.from({ length: 25 }, (_, i) => [`n${i}`, { created_at: i }] as const)
  const database = await databaseOf(Object.fromEntries(notes))
  const count = async (pages: number) => (await findNotes(database, { keyword: '', pages })).length
  // Page three asks for 30 rows and gets the 25 there are.
  expect([await count(1), await count(2), await count(3)]).toEqual([10, 20, 25])
})

test('a topic has the notes that carry its name', async () => {
  const named = (content: string, label = '') => ({ label_info: [{ id: 'x', label, content }] })
  const database = await databaseOf({
    a: named('读书'),
    b: named('读书笔记'),
    c: named('say "hi" 100%'),
    d: named('other', '读书'),
    e: {},
  })
  const find = async (content: string) => idsOf(await findTopicNotes(database, ME, { content }))
  // b holds the name only inside a longer one, and d only as its label, so neither is found.
  expect([await find('读书'), await find('say "hi" 100%'), await find('content')]).toEqual([
    'a',
    'c',
    '',
  ])
})
