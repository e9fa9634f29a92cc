/*
 * Builds export archives in memory, writes them to the cache folder and reads them back through
 * readLetterboxdFile, to check which layouts and damaged files are accepted. The later tests skip
 * the archive and hand CSV text straight to aggregateLetterboxdCsvFiles, looking at how the tables
 * are joined into films. Refusals are checked by error name or message, so a change to either
 * shows up here.
 */
import { strToU8, type Zippable, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { files } from '@/platform/files'
import { exportArchive } from '../../../outside/member/archive.js'
import { readLetterboxdFile } from './archive'
import { aggregateLetterboxdCsvFiles } from './export-films'
// Loading them may take longer than a test.
import '@/utils/parsers'

/**
 * A size of 0 is falsy, so readLetterboxdFile asks files.info for the real one; the random name
 * keeps the runs from sharing a file.
 */
async function read(content: Uint8Array<ArrayBuffer>) {
  const path = `${files.cache}archive-${Math.random()}`
  await files.write(path, content)
  return readLetterboxdFile({ path, size: 0 })
}

const csv = (text: string) => strToU8(text)
const zip = (content: Zippable) => new Uint8Array(zipSync(content))
const FILM = 'Date,Name,Year,Letterboxd URI'
const watched = csv(`${FILM}\n2024-01-01,Heat,1995,https://boxd.it/a`)

it.each([
  ['files at the top', { 'Watched.CSV': watched, 'comments.csv': watched }, ['watched']],
  ['one folder around them', { 'export/': {}, 'export/watched.csv': watched }, ['watched']],
  ['two folders', { 'a/watched.csv': watched, 'b/diary.csv': watched }, null],
  [
    'folders that do not count',
    { 'deleted/diary.csv': watched, 'lists/watched.csv': watched },
    null,
  ],
  [
    'ways out of the folder',
    { '../watched.csv': watched, '/diary.csv': watched, '..\\ratings.csv': watched },
    null,
  ],
])('an archive with %s', async (_, content, kinds) => {
  // Success becomes the list of kinds and failure the error's name, so one comparison serves both;
  // null in the table stands for a refusal.
  const found = await read(zip(content)).then(Object.keys, (error: Error) => error.name)
  expect(found).toEqual(kinds ?? 'LetterboxdImportError')
})

it('believes no stated size, and follows no way out of the folder', async () => {
  const whole = await read(new Uint8Array(exportArchive()))
  // One for each of CSV_KINDS; without this, two equally incomplete results would pass the
  // comparison below.
  expect(Object.keys(whole)).toHaveLength(5)
  for (const fault of ['sizes', 'climbing'] as const) {
    expect(await read(new Uint8Array(exportArchive({ fault })))).toEqual(whole)
  }
})

it.each([
  ['a table', () => watched],
  ['half of one', () => zip({ 'watched.csv': watched, 'diary.csv': watched }).slice(0, 150)],
  ['one that unpacks for ever', () => exportArchive({ fault: 'bomb' })],
])(
  'refuses %s in the place of an archive',
  async (_, content) => {
    // This is the message of invalid(); an archive that opens but holds no known table is refused
    // with another. The plain table fails at the signature, the one cut to 150 bytes at the
    // missing end record.
    await expect(read(new Uint8Array(content()))).rejects.toThrow('official letterboxd .zip')
  },
  20_000,
)

const films = async (tables: Parameters<typeof aggregateLetterboxdCsvFiles>[0]) =>
  new Map((await aggregateLetterboxdCsvFiles(tables)).map((film) => [film.filmUri, film]))

it('gathers what the tables tell of each film', async () => {
  const found = await films({
    watched: `\ufeff${FILM}\r\n2024-01-01,Amélie,2001,u1\r\n\r\n2024-01-02,"Heat, ""the"" film",1995,u2\r\n2024-01-03,Home,2021,u3\r\n2024-01-04,Home,2021,u4`,
    ratings: `${FILM},Rating\n2024-01-05,Amelie,2001,u1,3.5\n2024-01-05,Home,2021,u4,2`,
    diary: `${FILM},Rating,Tags,Watched Date
2024-02-01,Amélie,2001,e1,5,"constructor, a",2024-01-31
2024-03-01,Amélie,2001,e2,,,2024-02-29`,
    reviews: `${FILM},Rating,Review,Tags,Watched Date
2024-02-01,Amélie,2001,e1,5,"Line one
line two",a,2024-01-31
2023-02-01,"Heat, ""the"" film",1995,e3,4,"Loud < <i>very <b>loud</i> <3",,`,
    watchlist: `${FILM}\n2024-01-01,Later,2025,u5`,
  })
  // The 3.5 of the ratings table wins over the diary's 5. Diary and review rows carry links of
  // entries (e1, e2) and not of films, so they reach u1 by name and year.
  expect(found.get('u1')).toMatchObject({
    status: 'done',
    rating: 3.5,
    watchedDates: ['2024-02-29', '2024-01-31'],
    tags: ['constructor', 'a'],
    reviews: [{ key: 'letterboxd-csv-review:e1', text: 'Line one\nline two', date: '2024-01-31' }],
  })
  // The review names no Watched Date, so the Date of its row, 2023-02-01, serves. Real tags go,
  // while a lone "<" and "<3" stay as text.
  expect(found.get('u2')).toMatchObject({
    rating: 4,
    watchedDates: ['2023-02-01'],
    reviews: [{ text: 'Loud < very loud <3' }],
  })
  expect(found.get('u5')).toMatchObject({ status: 'todo', watchedDates: [] })
  // Two films of one name and year.
  expect([found.get('u3'), found.get('u4')]).toMatchObject([
    { hasNamesake: true, watchedDates: ['2024-01-03'] },
    { hasNamesake: true, watchedDates: ['2024-01-04'], rating: 2 },
  ])
  expect(found.size).toBe(5)
})

it('gives each of two namesakes its own viewings', async () => {
  const found = await films({
    watched: `${FILM}\n2024-01-03,Home,2021,u1\n2024-01-04,Home,2021,u2\n2024-01-04,Home,2021,u3`,
    ratings: `${FILM},Rating\n2024-01-04,Home,2021,u2,2\n2024-01-04,Home,2021,u3,5`,
    diary: `${FILM},Rating,Watched Date
2024-01-03,Home,2021,e1,,2023-12-01
2024-01-04,Home,2021,e2,2,2024-01-02
2024-01-04,Home,2021,e3,5,2024-01-01
2024-05-05,Home,2021,e4,5,2024-05-04`,
    reviews: `${FILM},Rating,Review,Watched Date\n2024-01-04,Home,2021,e2,2,Cold,2024-01-02`,
  })
  const told = ['u1', 'u2', 'u3'].map((uri) => found.get(uri)?.watchedDates)
  // Only u1 was ticked on 2024-01-03, the day e1 was logged. u2 and u3 share 2024-01-04, so the
  // ratings 2 and 5 part e2 from e3; e4 matches no tick day and goes by its rating of 5 to u3.
  expect(told).toEqual([['2023-12-01'], ['2024-01-02'], ['2024-05-04', '2024-01-01']])
  expect(found.get('u2')?.reviews).toMatchObject([{ text: 'Cold' }])
})
