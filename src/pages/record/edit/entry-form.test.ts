import { expect, test } from 'vitest'
import { t } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import { entryFields } from '@/works/entry-fields'
import { type EntryForm, firstProblem, hasOtherEdits, isDirty, valuesToSave } from './entry-form'
import { activeEntry, type EntryEdits, initialEntry } from './entry-values'

/** The form of a new book after some edits, with a type chosen. */
function formOf(edits: EntryEdits, type: TypeKey = 'book'): EntryForm {
  const initial = initialEntry({ itemType: 'book' }, null, 'me')
  const fields = entryFields(type)
  return {
    fields,
    initial,
    opening: activeEntry(initial, {}, type, fields),
    values: activeEntry(initial, edits, type, fields),
    edits,
    dateCleared: false,
  }
}

const TITLE = { title: ' 三体 ' }
const AUTHOR = ['刘慈欣']

test.each<[string, EntryEdits, TypeKey, string | undefined]>([
  ['nothing', {}, 'book', 'title'],
  ['a title of blanks', { common: { title: '  ' } }, 'book', 'title'],
  ['a title of 51 letters', { common: { title: 'a'.repeat(51) } }, 'book', 'title'],
  ['a title of 50 letters', { common: { title: 'a'.repeat(50) } }, 'book', 'author'],
  ['a book without author', { common: TITLE }, 'book', 'author'],
  ['a game without author', { common: TITLE }, 'entertainment', undefined],
  ['pages of 01', { common: TITLE, book: { page: '01', author: AUTHOR } }, 'book', 'page'],
  [
    'pages with a blank',
    { common: TITLE, book: { page: '9 ', author: AUTHOR } },
    'book',
    undefined,
  ],
  ['no episodes', { common: TITLE, movie: { episodes: '', author: AUTHOR } }, 'movie', undefined],
])('what is wrong with %s', (_, edits, type, field) => {
  expect(firstProblem(t, formOf(edits, type))?.field).toBe(field)
})

test('an empty form has nothing to lose, and what was typed for another type has', () => {
  expect(isDirty(formOf({}))).toBe(false)
  expect(isDirty(formOf({ book: { page: '' } }))).toBe(false)
  const book: EntryEdits = { common: TITLE, book: { author: AUTHOR } }
  expect(hasOtherEdits(formOf(book))).toBe(false)
  expect(hasOtherEdits(formOf(book, 'movie'))).toBe(true)
  expect(hasOtherEdits(formOf({ book: { author: [] }, movie: { episodes: '1' } }, 'show'))).toBe(
    false,
  )
})

test('saves texts without blanks around them, and the episode that every film has', () => {
  const edits = { common: TITLE, movie: { episodes: ' ', duration: ' 90 ', author: AUTHOR } }
  expect(valuesToSave(formOf(edits, 'movie'))).toMatchObject({
    title: '三体',
    episodes: '1',
    duration: '90',
    author: AUTHOR,
  })
})
