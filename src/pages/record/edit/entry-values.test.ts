import { afterEach, expect, test, vi } from 'vitest'
import { t } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import type { CatalogueDetail, Work } from '@/types/search'
import { entryFields } from '@/works/entry-fields'
import { entryPayload } from './entry-payload'
import {
  activeEntry,
  applyField,
  displayDate,
  type EntryEdits,
  type EntryParams,
  type EntryValues,
  initialEntry,
  validation,
} from './entry-values'

const UID = '5f3a9c0012ab34cd56ef7890'

afterEach(() => {
  vi.useRealTimers()
})

/** Opens the form, makes the changes and saves it, as the editor does. */
function save(
  record: (Work & { id: string; did: string }) | null,
  changes: Partial<EntryValues>,
  { detail, ...params }: EntryParams = {},
) {
  const initial = initialEntry({ detail, ...params }, record, UID)
  const type = changes.type ?? initial.type
  const fields =
    type === initial.type ? entryFields(type, record ?? {}, detail) : entryFields(type, {}, null)
  const values = { ...activeEntry(initial, {}, type, fields), ...changes }
  return entryPayload(record, initial, values, fields, UID, detail)
}

const BOOK = {
  id: 'a',
  did: '7',
  type: 1,
  origin: 'douban',
  title: 'Dune',
  author: ['Frank Herbert'],
  publisher: 'Chilton, Ace',
  pubdate: '1965年8月',
  desc: 'Sand',
  image: 's1.jpg',
} satisfies Work

const FILM = {
  ...BOOK,
  type: 2,
  pubdate: '2021',
  extra: { regionalDates: '2021-10-22(中国大陆)' },
} satisfies Work

test('a new book needs no more than a title and an author', () => {
  vi.setSystemTime(1_767_225_600_000)
  const payload = save(null, { title: 'Dune', author: ['Herbert'] }, { itemType: 1 })
  expect(payload).toEqual({
    type: 1,
    origin: UID,
    did: '5f3a9c00127225600000',
    title: 'Dune',
    author: ['Herbert'],
    subtitle: '',
    desc: '',
    pubdate: '',
    publisher: '',
    translator: '',
    extra: {},
  })
})

test('the one episode of a film is stored only when the user sets it', () => {
  expect(save(null, { title: 'Dune' }, { itemType: 'movie' }).extra).toEqual({})
  expect(save(null, { episodes: '2' }, { itemType: 'movie' }).extra).toEqual({ episodes: 2 })
  const series = { ...FILM, extra: { episodes: 3, letterboxd: { mediaType: 'movie' as const } } }
  expect(save(series, { episodes: '' }).extra.episodes).toBe(1)
})

test('what the user leaves alone is stored as it was', () => {
  const record = { ...BOOK, extra: { pages: 300 } }
  const { id, did, image, ...payload } = save(record, { title: 'Dune I' })
  expect(payload).toMatchObject({
    title: 'Dune I',
    publisher: 'Chilton, Ace',
    pubdate: '1965年8月',
    extra: { pages: 300 },
  })
  expect(payload.extra).toEqual({ pages: 300 })
  expect(save(record, { page: '320' }).extra).toEqual({ page: 320 })
  expect(save(record, { page: '' }).extra).toEqual({ localDetail: true })
  expect(save(record, { desc: '' }).extra).toEqual({ pages: 300, localDetail: true })
})

test('what only the catalogue told is kept with the record', () => {
  const detail: CatalogueDetail = { desc: 'Of a planet', pages: '412', genre: ['SF'] }
  const record = { ...BOOK, desc: '正在接入中...' }
  const payload = save(record, {}, { detail })
  expect(payload.desc).toBe('Of a planet')
  expect(payload.extra).toEqual({ page: 412, genre: ['SF'] })
  expect(save(record, {})).toMatchObject({ desc: '', extra: { localDetail: true } })
})

test('a film is stored with its full date, which is the user’s own only once changed', () => {
  const record = { ...FILM, extra: { ...FILM.extra, movieDateHint: { key: 'k', source: '2020' } } }
  const kept = save(record, { title: 'Dune I' })
  expect(kept.pubdate).toBe('2021-10-22')
  expect(kept.extra).toEqual(FILM.extra)
  expect(save(record, { pubdate: '2021-09-03' }).extra).toMatchObject({ pubdateEdited: true })
})

test('another type starts empty, keeps what is shared, and the drafts of the first one stay', () => {
  const initial = initialEntry({}, BOOK, UID)
  const at = (edits: EntryEdits, type: TypeKey) =>
    activeEntry(initial, edits, type, entryFields(type))
  let edits = applyField({}, 'book', 'page', '320')
  edits = applyField(edits, 'movie', 'title', 'Dune, the film')
  expect(at(edits, 'movie')).toMatchObject({
    type: 'movie',
    title: 'Dune, the film',
    desc: 'Sand',
    pubdate: '',
    episodes: '1',
    duration: '',
    author: [],
  })
  expect(at(edits, 'book')).toMatchObject({ page: '320', author: ['Frank Herbert'] })
  const moved = save({ ...BOOK, extra: { page: 9, isbn: '1' } }, { type: 'movie' })
  expect(moved).toMatchObject({ type: 2, author: [], publisher: '' })
  expect(moved.extra).toEqual({ isbn: '1', pubdateEdited: true, localDetail: true })
})

test.each<[TypeKey, Parameters<typeof validation>[2], string | string[], boolean]>([
  ['book', 'title', '沙'.repeat(50), true],
  ['book', 'title', '沙'.repeat(51), false],
  ['book', 'title', '𠮷'.repeat(26), false],
  ['book', 'author', [], false],
  ['entertainment', 'author', [], true],
  ['book', 'page', '9007199254740991', true],
  ['book', 'page', '9007199254740992', false],
  ['book', 'page', '007', false],
  ['book', 'page', '1.5', false],
  ['book', 'page', '', true],
  ['book', 'pubdate', '2020-02', true],
  ['book', 'pubdate', '2020-02-29', true],
  ['book', 'pubdate', '2021-02-29', false],
  ['book', 'pubdate', '2020-13', false],
])('of a %s, the %s "%s" can be saved: %s', (type, field, value, good) => {
  expect(validation(t, entryFields(type), field, value) === undefined).toBe(good)
})

test('a message names the field as it stands, and days read in one form', () => {
  const fields = entryFields('book')
  expect(validation(t, fields, 'title', '')).toBe('请填写书名')
  expect(['2020年3月5日', '2020/3/5', '2020.02.30', '1965年8月'].map(displayDate)).toEqual([
    '2020-03-05',
    '2020-03-05',
    '2020.02.30',
    '1965年8月',
  ])
})
