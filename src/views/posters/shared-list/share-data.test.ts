/*
 * Checks what the poster says of a list, starting from raw entries. They pass through readDetail
 * first, so the tests cover the reading of stored info together with the normalizing.
 */
import { expect, test } from 'vitest'
import { t } from '@/i18n/i18n'
import { readDetail } from '@/services/shared-list-answers'
import { normalizeSharedListShareData } from './share-data'

/** What the poster shows of a list with these entries, which its members have written. */
function shareOf(items: readonly object[], memberCount = 0) {
  const { list, items: read } = readDetail({ list: { id: 'l', title: '一起读' }, items })
  return normalizeSharedListShareData(
    { id: 'l', title: '一起读', list, items: read, memberCount },
    t,
  )
}

// Info may be JSON text or an object. Whatever cannot be used, be it broken JSON, null or members
// of the wrong type, leaves the entry its own title and an empty subtitle. The year is picked out
// of "May 1965", and a numeric 2019 works too.
test.each<[name: string, entry: object, title: string, subtitle: string]>([
  [
    'a text',
    { info: '{"title":"Dune","author":["A","B","C"],"pubdate":"May 1965"}' },
    'Dune',
    'A / B / C · 1965',
  ],
  [
    'an object',
    { info: { author: [], publisher: ['P', 'Q'], pubdate: 2019 } },
    'own',
    'P / Q · 2019',
  ],
  ['no JSON', { info: '{"title' }, 'own', ''],
  ['nothing', { info: 'null' }, 'own', ''],
  ['odd members', { info: { title: { a: 1 }, author: { b: 2 }, pubdate: ['2019'] } }, 'own', ''],
])('an entry is told by its info, which is %s', (_, entry, title, subtitle) => {
  expect(shareOf([{ id: '1', title: 'own', ...entry }]).records).toEqual([
    { id: '1', image: '', title, subtitle },
  ])
})

// Of 15 entries 12 are shown and 3 are told as the rest, yet the subtitle says 15. No members
// means no second part and no separator.
test.each([
  { entries: 15, members: 3, records: 12, subtitle: '15 项 · 3人加入', restText: '还有 3 项' },
  { entries: 12, members: 0, records: 12, subtitle: '12 项', restText: '' },
  { entries: 0, members: 1, records: 0, subtitle: '0 项 · 1人加入', restText: '' },
])('of $entries entries twelve are shown at most, and all are counted', (given) => {
  const items = Array.from({ length: given.entries }, (_, id) => ({ id }))
  const { records, subtitle, restText } = shareOf(items, given.members)
  expect({ records: records.length, subtitle, restText }).toEqual({
    records: given.records,
    subtitle: given.subtitle,
    restText: given.restText,
  })
})
