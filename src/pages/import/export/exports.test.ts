/*
 * Runs both exports against a test database and reads back what they produce. The CSV is followed
 * from the stored record to the decoded bytes on disk, including a write that fails halfway. The
 * printed notes are checked for their period, their limit, and for markup that must neither run
 * nor break the page around it. Expected texts such as 放弃 and 未知记录 tie the tests to Chinese
 * wording.
 */
import { expect, test, vi } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import { files } from '@/platform/files'
import { CSV_FILE_PREFIX } from '@/utils/csv-exports'
import { escapeCell, exportCsv, findLatestExport } from './csv'
import { exportFeed, fetchFeedsInRange } from './notes'

test.each([
  [null, ''],
  [4.5, '4.5'],
  ['a;b\tc', 'a;b\tc'],
  ['=1+1', '=1+1'],
  ['a,b', '"a,b"'],
  ['say "a"', '"say ""a"""'],
  ['a\r\nb\nc\rd', 'a b c d'],
])('the cell of %j', (value, cell) => {
  expect(escapeCell(value)).toBe(cell)
})

const DAY = 86_400_000

test('the record becomes a table; the last export stays until the next one is whole', async () => {
  const stime = Date.parse('2024-05-01T12:00')
  const database = await databaseWith([
    {
      title: 'One',
      thumb: 2,
      status: -1,
      stime,
      time_info: [
        { stime: new Date(stime).toISOString(), etime: null },
        { etime: new Date(stime - DAY).toISOString() },
      ],
    },
    { owner: 'other', title: 'Not mine' },
  ])
  // All three notes belong to the first work, `item0`. One is marked deleted afterwards, so the
  // count in cell 21 has to be 2.
  await database.write((writer) =>
    writer.insert(
      'feeds',
      ['a', 'b', 'gone'].map((id) => ({ id, owner: ME, user_item_id: 'item0' })),
    ),
  )
  await database.write((writer) => writer.markDeleted('feeds', ['gone']))

  const old = `${files.documents}${CSV_FILE_PREFIX}2020-01-01.csv`
  await files.write(old, 'old')
  // Set up after the old file is written, since it is the very next write that fails. It fails
  // once only, so the second export below goes through.
  vi.spyOn(files, 'write').mockRejectedValueOnce(new Error('no room'))
  await expect(exportCsv(database, ME)).rejects.toThrow('no room')
  expect((await findLatestExport())?.uri).toBe(old)

  const path = await exportCsv(database, ME)
  expect(await findLatestExport()).toMatchObject({ uri: path })
  expect(await files.info(old)).toBeNull()
  // The first line holds the headings and is skipped. That `rest` is empty shows that the other
  // owner's work was left out.
  const [, line, ...rest] = Buffer.from(await files.readBytes(path))
    .toString('utf16le')
    .split('\n')
  expect(rest).toEqual([])
  const cells = line?.split(',')
  // Status, rating, first start, first end, rounds and all periods. Splitting at bare commas works
  // only because no cell of this record contains one.
  expect(cells?.slice(7, 13)).toEqual([
    '放弃',
    '5',
    '2024-05-01',
    '',
    '2',
    '2024-05-01~至今; ~2024-04-30',
  ])
  expect(cells?.[21]).toBe('2')
})

test('notes of the last months are printed, also those whose works are gone', async () => {
  const database = await databaseWith([{}])
  const now = Date.now()
  const note = { owner: ME, user_item_id: 'gone', created_at: now - DAY }
  await database.write((writer) =>
    writer.insert('feeds', [
      { ...note, id: 'old', created_at: now - 40 * DAY, content: 'Long ago' },
      { ...note, id: 'own', content: 'Mine', feed_time: Date.parse('2001-02-03T12:00') },
      ...Array.from({ length: 1000 }, (_, i) => ({ ...note, id: `n${i}`, content: `Note ${i}` })),
    ]),
  )
  // The period holds 1001 notes, one more than the limit; the note from 40 days ago lies outside
  // it.
  expect(await fetchFeedsInRange(database, ME, 1)).toHaveLength(1000)
  expect(await fetchFeedsInRange(database, 'other', 1)).toEqual([])

  await database.write((writer) =>
    writer.markDeleted(
      'feeds',
      Array.from({ length: 1000 }, (_, i) => `n${i}`),
    ),
  )
  const page = await exportFeed(database, ME, 1, 'Month')
  expect(page).toContain('<div class="item-title">未知记录</div></div>')
  // The note was created yesterday but carries a date of its own. The period goes by the first,
  // the printed date by the second.
  expect(page).toContain('2001-02-03')
  expect(page).not.toContain('Long ago')
  await database.write((writer) => writer.markDeleted('feeds', ['own']))
  expect(await exportFeed(database, ME, 1, 'Month')).toBeNull()
})

test('no note runs or loads anything, or gets out of its place in the page', async () => {
  const database = await databaseWith([{}])
  // In turn: a comment that browsers end early at `--!>`, a CDATA section with closing tags
  // inside, closing tags without a beginning, and a script address split by a line break beside
  // nested scripts.
  const notes = [
    '<p>one</p><!-- --!></div></div><img src="//x.example/a"> -->',
    '<![CDATA[ ></div></div> ]]><p>two</p>',
    '</div></div><p onclick="a()">three</p><div>',
    '<a href="java\nscript:a()">four</a><script>a()</script><svg><script>a()</script></svg>',
  ]
  await database.write((writer) =>
    writer.insert(
      'feeds',
      notes.map((content_json, i) => ({ id: `n${i}`, owner: ME, user_item_id: 'a', content_json })),
    ),
  )
  const page = (await exportFeed(database, ME, 1, 'Month')) ?? ''
  for (const text of ['one', 'two', 'three', 'four']) expect(page).toContain(`>${text}</`)
  expect(page).not.toMatch(/x\.example|a\(\)|<!--|CDATA/)
  // As many `div` tags close as open, so no note has ended one of the page's own.
  expect(page.match(/<div/g)?.length).toBe(page.match(/<\/div>/g)?.length)
})
