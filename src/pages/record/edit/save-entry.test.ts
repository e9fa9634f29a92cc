import { expect, test, vi } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import { updateUserItem } from '@/db/user-items'
import { entryFields } from '@/works/entry-fields'
import { activeEntry, type EntryEdits, initialEntry } from './entry-values'
import { saveRecord } from './save-entry'
import { recordOf } from './useStoredRecord'

vi.mock('@/platform/photos', () => ({}))

const OPENED = {
  did: '7',
  origin: 'douban',
  title: '三体',
  author: ['刘慈欣'],
  pubdate: '2008',
  desc: '红岸',
  custom_image: 'https://img.example/own.jpg',
  extra: { page: 302, isbn: 'x' },
}

test.each<[string, EntryEdits, object]>([
  [
    'a title',
    { common: { title: ' 三体Ⅰ ' } },
    { title: '三体Ⅰ', subtitle: '地球往事', extra: { page: 303, isbn: 'x', genre: ['科幻'] } },
  ],
  [
    'a page count',
    { book: { page: '400' }, common: { title: '三体' } },
    { title: '三体（全集）', extra: { page: 400, isbn: 'x', genre: ['科幻'] } },
  ],
])('a form that changes %s keeps what has changed elsewhere', async (_, edits, expected) => {
  const database = await databaseWith([OPENED])
  const read = async () => database.get('user_items').find('item0')
  const record = recordOf(await read())
  const initial = initialEntry({}, record, ME)
  const fields = entryFields('book', record)
  const form = {
    fields,
    initial,
    opening: activeEntry(initial, {}, 'book', fields),
    values: activeEntry(initial, edits, 'book', fields),
    edits,
    dateCleared: false,
  }

  const elsewhere = {
    ...record,
    type: 1 as const,
    image: '',
    origin: 'douban',
    title: '三体（全集）',
    subtitle: '地球往事',
    author: ['刘慈欣', '王昕'],
    pubdate: '2010',
    desc: '',
    customImage: '',
    extra: { page: 303, isbn: 'x', genre: ['科幻'] },
  }
  await updateUserItem(database, elsewhere)
  await saveRecord(database, { form, dateDetail: undefined, photo: undefined }, record, {}, ME)
  expect((await read()).toPureData()).toMatchObject({
    author: ['刘慈欣', '王昕'],
    pubdate: '2010',
    desc: '',
    customImage: '',
    ...expected,
  })
})
