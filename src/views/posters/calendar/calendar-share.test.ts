/*
 * Checks the calendar cards from the bottom up: the bounds of weeks and months, the entries made
 * from stored rounds, the names of their channels and the text of their progress. The tests of
 * entries and channels write rows to a test database and read them back through
 * fetchCalendarWeekShareItems, so query, splitting into rounds, sorting and channel lookup run
 * together. Dates are built in local time, as the periods are.
 */
import { expect, test } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import type { NewRow } from '@/db/writer'
import type { TimeInfoRound } from '@/types/record'
import {
  getCalendarMonthRange,
  getCalendarPeriodOffset,
  getCalendarWeekRange,
  type PeriodRange,
} from './periods'
import { getCalendarWeekProgress } from './progress'
import { fetchCalendarWeekShareItems } from './share-items'

/**
 * Months count from 1 here. Those below 1 reach into the year before: month 0 is December 2023 and
 * month -1 is November 2023.
 */
const day = (month: number, date: number, hour = 12) => new Date(2024, month - 1, date, hour)

// The bases on the 31st matter: a month back from 31 March must be February, though it has no such
// day. The expected end is the midnight after the period.
test.each<[string, PeriodRange, from: Date, until: Date]>([
  ['from Monday', getCalendarWeekRange(0, day(3, 17), 1), day(3, 11, 0), day(3, 18, 0)],
  ['from Sunday', getCalendarWeekRange(0, day(3, 17), 0), day(3, 17, 0), day(3, 24, 0)],
  ['two weeks ago', getCalendarWeekRange(-2, day(1, 3), 1), day(0, 18, 0), day(0, 25, 0)],
  ['the month before', getCalendarMonthRange(-1, day(3, 31)), day(2, 1, 0), day(3, 1, 0)],
  ['the month after', getCalendarMonthRange(1, day(1, 31)), day(2, 1, 0), day(3, 1, 0)],
  ['over New Year', getCalendarMonthRange(-2, day(1, 31)), day(-1, 1, 0), day(0, 1, 0)],
])('a period %s holds its first and its last moment', (_, { start, end }, from, until) => {
  // The end is the last millisecond that still belongs to the period, so one more gives the
  // midnight that follows.
  expect([start, end.getTime() + 1]).toEqual([from, until.getTime()])
})

test('the buttons lead one period further or back to the present one', () => {
  const next = getCalendarPeriodOffset(-2, 'next')
  expect([next, getCalendarPeriodOffset(next, 'previous'), getCalendarPeriodOffset(-2)]).toEqual([
    -1, -2, 0,
  ])
})

const at = (month: number, date: number, hour?: number) => day(month, date, hour).toISOString()

/** The entries of the week of 11 March, as "title round/rounds day". */
async function entriesOf(...works: Partial<NewRow<'user_items'>>[]): Promise<string[]> {
  const { start, end } = getCalendarWeekRange(0, day(3, 13), 1)
  const records = await fetchCalendarWeekShareItems(await databaseWith(works), ME, start, end)
  // The last figure is the number of rounds left in timeInfo. It must be 1, since an entry keeps
  // only its own round of the work.
  return records.map(
    ({ title, shareRoundNumber, shareRoundCount, shareTimestamp, timeInfo }) =>
      `${title} ${shareRoundNumber}/${shareRoundCount} ${new Date(shareTimestamp).getDate()} ${timeInfo.length}`,
  )
}

// A round needs a moment of its own within the week, and the latest such moment dates the entry.
// "steps" has the 13th and the 15th and gets 15; "around" spans the week without a moment in it
// and is missing. Rounds are stored newest first but counted from the oldest, so the first of the
// three of "again" is 3/3. The empty third one makes no entry but still counts.
test('each round that began, ended or went on in the week is an entry, the newest first', async () => {
  const step = (time: string) => ({ step: 1, time })
  const rounds = (...time_info: TimeInfoRound[]) => ({ time_info })
  expect(
    await entriesOf(
      {
        title: 'again',
        ...rounds({ stime: at(3, 16) }, { stime: at(3, 1), etime: at(3, 12) }, {}),
      },
      { title: 'bare', stime: day(3, 14).getTime() },
      { title: 'around', ...rounds({ stime: at(3, 1), etime: at(3, 20) }) },
      {
        title: 'steps',
        ...rounds({
          stime: at(3, 1),
          etime: at(3, 20),
          stepInfo: [step(at(3, 13)), step(at(3, 15)), step(at(3, 18)), step('soon')],
        }),
      },
      // Both lie in another day of the stored times.
      { title: 'first', ...rounds({ stime: at(3, 11, 0) }) },
      { title: 'late', ...rounds({ stime: at(3, 18, 0) }) },
      { title: 'given up', status: -1, ...rounds({ stime: at(3, 17, 23) }) },
      { title: 'of others', owner: 'you', ...rounds({ stime: at(3, 13) }) },
    ),
  ).toEqual([
    'given up 1/1 17 1',
    'again 3/3 16 1',
    'steps 1/1 15 1',
    'bare 1/1 14 1',
    'again 2/3 12 1',
    'first 1/1 11 1',
  ])
})

test('entries name built-in channels and those of the user, whose rows may be gone', async () => {
  // The second row is a millisecond older, which settles the order of the two entries.
  const stime = day(3, 13).getTime()
  const database = await databaseWith([
    { channel: 'qq,c1,gone,c2,c3', type: 2, stime },
    { channel: 'qq,c2', type: 3, stime: stime - 1 },
  ])
  // One channel that borrows the icon of a built-in one, one with only a name and one with a
  // picture. Their ids follow from their places: c1, c2, c3.
  const channels = [{ source: 'cinema' }, {}, { img: 'https://a.example/b.gif' }]
  await database.write((writer) =>
    writer.insert(
      'user_labels',
      channels.map((options, i) => ({
        id: `c${i + 1}`,
        owner: ME,
        content: `C${i + 1}`,
        options: { type: 'channel', ...options },
      })),
    ),
  )
  const records = await fetchCalendarWeekShareItems(database, ME, day(3, 11), day(3, 17))
  // "gone" has no row and drops out. The second entry lacks "qq" because its type is 3: the code
  // isn't built in for that type and no row of the user has it as id.
  expect(records.map(({ shareChannels }) => shareChannels)).toEqual([
    [
      expect.objectContaining({ value: 'qq', label: '腾讯视频' }),
      { value: 'c1', label: 'C1', icon: 'theater' },
      { value: 'c2', label: 'C2' },
      { value: 'c3', label: 'C3', image: 'https://a.example/b.gif' },
    ],
    [{ value: 'c2', label: 'C2' }],
  ])
})

/**
 * A step without an hour gets an empty time.
 */
const steps = (...given: [step: number, hour?: number][]) => ({
  stepInfo: given.map(([step, hour]) => ({ step, time: hour ? at(3, 13, hour) : '' })),
})

// 12 of 300 is 4%, and 310 of 300 would be 103% but stops at 100. A total of 0 or an endless round
// leaves no percentage. The last two rows give no text and expect null: a step of 0 counts as no
// progress, like no step at all.
test.each<[TimeInfoRound, text?: string, percentage?: number | null]>([
  [{ ...steps([12, 9]), total: 300, unit: '页' }, '12 / 300页', 4],
  [{ ...steps([310, 9]), total: 300 }, '310 / 300', 100],
  [{ ...steps([120, 9]), total: 0, unit: '页' }, '120页', null],
  [{ ...steps([120, 9]), total: 100, infinity: true, unit: '集' }, '120集', null],
  // The latest one counts, of two at one time the second, and one without a time after any.
  [steps([5, 10], [4, 9]), '5', null],
  [steps([5, 10], [6, 10]), '6', null],
  [steps([5, 10], [4, 9], [3]), '3', null],
  [steps([5], [4, 9]), '4', null],
  [steps([0, 9])],
  [{}],
])('the progress of %j is %s', (round, text, percentage) => {
  expect(getCalendarWeekProgress({ timeInfo: [round] })).toEqual(text ? { text, percentage } : null)
})
