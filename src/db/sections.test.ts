import { afterEach, expect, test } from 'vitest'
import { i18n } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import { groupBySection, groupByType, type Section } from './sections'
import { databaseWith } from './test-database'
import type { NewRow } from './writer'

afterEach(() => i18n.changeLanguage('zh_cn'))

const at = (year: number, month: number, day = 1) => new Date(year, month - 1, day).getTime()
const iso = (time: number) => new Date(time).toISOString()
const round = (stime: number, etime = 0): TimeInfoRound => ({
  stime: iso(stime),
  etime: etime ? iso(etime) : null,
})

const records = async (items: readonly Partial<NewRow<'user_items'>>[]) => {
  const database = await databaseWith(items.map((item, i) => ({ created_at: i + 1, ...item })))
  return database.get('user_items').query().fetch()
}

/** "title: names", with the place of earlier rounds behind the name. */
const outline = (sections: Section[]): string[] =>
  sections.map(
    ({ title, data }) =>
      `${title}: ${data.map((item) => item.title + (item.shua ? `/${item.shua}` : '')).join(' ')}`,
  )

const READ_TWICE = {
  title: 'Twice',
  stime: at(2024, 3),
  etime: at(2024, 3, 9),
  time_info: [
    round(at(2024, 3), at(2024, 3, 9)),
    round(at(2023, 7), at(2023, 8)),
    round(at(2021, 2)),
  ],
}

const items = [
  { title: 'Todo' },
  { title: 'Later', stime: 0 },
  { title: 'Doing', stime: at(2024, 1) },
  { title: '', stime: at(2024, 1) },
  READ_TWICE,
  { title: 'A', stime: at(2024, 3, 1), etime: at(2024, 3, 9) },
  { title: 'January', etime: at(2024, 1, 31) },
  { title: 'Archived', etime: at(2024, 3), status: 1 },
  { title: 'Given up', stime: at(2024, 3), status: -1, type: 2 },
] as const

test('a tab has what is to do, what is under way, and what is finished by month', async () => {
  const itemList = await records(items)
  expect(outline(groupBySection({ itemList }))).toEqual([
    '想读: Later Todo',
    '在读: Doing',
    '2024_三月: Twice A',
    '2024_一月: January',
    '2023_八月: Twice/1',
    '2021_二月: Twice/2',
  ])
  const sections = groupBySection({
    itemList,
    itemType: 'all',
    groupBy: 'year',
    sectionOrder: 'doing',
    pass: 2,
  })
  expect(outline(sections)).toEqual([
    '进行中: Doing',
    '准备中: Later Todo',
    '2024: Twice A January',
    '2023: Twice/1',
  ])
  const [earlier] = sections.at(-1)?.data ?? []
  expect([earlier?.stime, earlier?.etime]).toEqual([iso(at(2023, 7)), iso(at(2023, 8))])
  expect(earlier?.timeInfo).toHaveLength(3)
  await i18n.changeLanguage('en')
  expect(outline(groupBySection({ itemList })).slice(0, 3)).toEqual([
    'TODO: Later Todo',
    'DOING: Doing',
    '2024_Mar.: Twice A',
  ])
})

test.each([
  ['todo', 1, ['想读: Later Todo']],
  ['doing', 1, ['在读: Doing']],
  // Without a start a finished record is in no group.
  ['done', 1, ['2024: Twice A', '2023: Twice/1', '2021: Twice/2']],
  ['archive', 1, ['归档: Archived']],
  ['giveup', 1, []],
  ['giveup', -1, ['放弃: Given up']],
  ['todo', 2, []],
] as const)('the group %s of type %i', async (groupType, itemType, expected) => {
  const itemList = await records(items)
  const sections = groupByType({ itemList, groupType, itemType, groupBy: 'year' })
  expect(outline(sections)).toEqual(expected)
})

test('what is under way is ordered by the chosen date, else by its creation', async () => {
  const itemList = await records([
    { title: 'old', stime: 5, created_at: 100, updated_at: 1 },
    { title: 'new', stime: 9, created_at: 50, updated_at: 2 },
    { title: 'same', stime: 9, created_at: 50, updated_at: 3 },
  ])
  const order = (doingSort: 'createdAt' | 'stime' | 'updatedAt') =>
    groupBySection({ itemList, doingSort })[0]?.data.map(({ title }) => title)
  expect(order('createdAt')).toEqual(['old', 'same', 'new'])
  expect(order('stime')).toEqual(['same', 'new', 'old'])
  expect(order('updatedAt')).toEqual(['same', 'new', 'old'])
})

test('a record that did not change keeps its line', async () => {
  const itemList = await records([READ_TWICE])
  const [before, after] = [groupBySection({ itemList }), groupBySection({ itemList })]
  expect(after[0]?.data[0]).toBe(before[0]?.data[0])
  expect(after[1]?.data[0]).toBe(before[1]?.data[0])
})
