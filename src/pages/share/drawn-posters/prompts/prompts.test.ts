/*
 * Checks the prompt text and the fingerprint that four pairs of builders make for a month, a note,
 * a shared list and a single work. One stored work feeds the month, the note and the work, so its
 * title and rating return in those three expected answers, while the list brings entries of its
 * own. The table test parses the JSON behind each marker, compares it with a literal, and then
 * varies the options to see what the text and the fingerprint react to. The last test supplies far
 * too much data and checks the length limit and which part gives way.
 */
import { expect, test } from 'vitest'
import { databaseWith } from '@/db/test-database'
import { t } from '@/i18n/i18n'
import type { SharedNote } from '@/types/share'
import { getCalendarWeekShareItems } from '@/views/posters/calendar/share-items'
import { buildFeedShareElements } from '@/views/posters/note/feed-share'
import { buildUserItemShareElements } from '@/views/posters/work/elements'
import { buildCalendarFingerprint, buildCalendarPrompt } from './calendar'
import { buildFeedFingerprint, buildFeedPrompt } from './feed'
import type { PosterOptions, PosterPrompt } from './prompt'
import { buildSharedListFingerprint, buildSharedListPrompt } from './shared-list'
import { buildUserItemFingerprint, buildUserItemPrompt } from './user-item'

/**
 * The blank customPrompt must add no section, and customStylePrompt is filled although the journal
 * style does not use it, so that a later check can empty it without effect.
 */
const OPTIONS: PosterOptions = {
  language: 'zh_tw',
  styleId: 'journal',
  customStylePrompt: 'soft light',
  customPrompt: ' ',
}

/**
 * The newest round stands first here, yet the work case expects the 2024 round as number 1. The
 * open round has no etime and is told as null. Its single step to 12 of 300 pages is what becomes
 * 4 percent.
 */
const ROUNDS = [
  {
    stime: '2026-01-05T04:00:00.000Z',
    total: 300,
    unit: '页',
    stepInfo: [{ step: 12, time: '2026-01-06T04:00:00.000Z' }],
  },
  { stime: '2024-03-01T04:00:00.000Z', etime: '2024-03-09T04:00:00.000Z' },
]

/**
 * A thumb of 45 is told as a rating of 4.5. The label has an empty name but a content, and the
 * content is what the expected labels show.
 */
const database = await databaseWith([
  {
    title: '围城',
    type: 1,
    thumb: 45,
    publisher: '人民文学出版社',
    author: ['钱锺书'],
    time_info: ROUNDS,
    label_info: [{ id: 'l', label: '', content: '小说' }],
    created_at: Date.parse('2024-03-01T04:00:00.000Z'),
  },
])
/**
 * The expected userItemId relies on this id as well, so both must change together.
 */
const work = (await database.get('user_items').find('item0')).toPureData()

const note: SharedNote = {
  id: 'note',
  owner: '',
  nickname: '',
  content: '第一行\n第二行',
  contentJSON: '',
  time: Date.parse('2026-01-05T04:00:00.000Z'),
}
const feed = { feed: note, relatedItem: work, elements: buildFeedShareElements(note, work, '小满') }

const item = { item: work, elements: buildUserItemShareElements(work, '小满', t) }

/**
 * Only entry 0 has an image, which gives exactly one record with hasCover true. The two authors
 * and the date 2020-5 are expected as one line, with the year alone left of the date.
 */
const entry = (n: number) => ({
  id: String(n),
  did: '',
  origin: '',
  image: n === 0 ? 'cover.jpg' : '',
  title: `第 ${n} 本`,
  info: { author: ['甲', '乙'], pubdate: '2020-5' },
})
/**
 * Fifteen entries are more than the poster shows: twelve are expected as records and three as
 * hiddenCount, while totalCount stays 15.
 */
const list = {
  id: 'list',
  title: '夏天的书',
  list: {
    id: 'list',
    owner: '',
    title: '夏天的书',
    description: '',
    cover: '',
    visibility: 0 as const,
    inviteCode: '',
    inviteExpireAt: '',
  },
  items: Array.from({ length: 15 }, (_, n) => entry(n)),
  memberCount: 2,
}

const [startDate, endDate] = ['2026-01-01', '2026-01-31']
/**
 * The helper is named after weeks but takes a start and an end, here those of a whole month. The
 * work falls into it through its step of 6 January 2026, which is also the activity's expected
 * timestamp.
 */
const records = getCalendarWeekShareItems([work], new Date(startDate), new Date(endDate))
const month = {
  item: {
    startDate,
    endDate,
    titleText: '',
    periodText: '',
    channelText: '',
    labelText: '',
    records: records.map((record) => ({ ...record, shareChannels: [] })),
  },
  nickname: '小满',
  periodType: 'month' as const,
}

// Each case wraps its two builders in one function that takes only the options, so the body can
// run the same checks on every kind. The opening and the marker must match the builder's own
// wording to the letter.
test.each([
  {
    kind: 'month',
    build: (options: PosterOptions): [PosterPrompt, string] => [
      buildCalendarPrompt(month, options),
      buildCalendarFingerprint(month, options),
    ],
    opening: 'monthly-memory sharing poster',
    marker: 'MONTH DATA',
    data: {
      startDate,
      endDate,
      records: [
        {
          order: 1,
          title: '围城',
          type: 1,
          hasCover: false,
          rating: 4.5,
          progress: { text: '12 / 300页', percentage: 4 },
          activity: {
            timestamp: Date.parse('2026-01-06T04:00:00.000Z'),
            roundNumber: 2,
            roundCount: 2,
          },
          channels: [],
          labels: ['小说'],
        },
      ],
    },
  },
  {
    kind: 'note',
    build: (options: PosterOptions): [PosterPrompt, string] => [
      buildFeedPrompt(feed, options),
      buildFeedFingerprint(feed, options),
    ],
    opening: 'single-record memory sharing poster',
    marker: 'FEED DATA',
    data: {
      feedId: 'note',
      title: '围城',
      type: 1,
      hasCover: false,
      rating: 4.5,
      body: '第一行\n第二行',
      date: '2026.01.05',
      nickname: '小满',
    },
  },
  {
    kind: 'shared list',
    build: (options: PosterOptions): [PosterPrompt, string] => [
      buildSharedListPrompt(list, '小满', options),
      buildSharedListFingerprint(list, options),
    ],
    opening: 'poster for a curated list',
    marker: 'LIST DATA',
    data: {
      listId: 'list',
      title: '夏天的书',
      description: '',
      memberCount: 2,
      totalCount: 15,
      hiddenCount: 3,
      records: Array.from({ length: 12 }, (_, n) => ({
        title: `第 ${n} 本`,
        meta: '甲 / 乙 · 2020',
        hasCover: n === 0,
      })),
    },
  },
  {
    kind: 'work',
    build: (options: PosterOptions): [PosterPrompt, string] => [
      buildUserItemPrompt(item, options),
      buildUserItemFingerprint(item, options),
    ],
    opening: 'personal-record sharing poster',
    marker: 'USER ITEM DATA',
    data: {
      userItemId: 'item0',
      type: 1,
      hasCover: false,
      title: '围城',
      publication: '人民文学出版社',
      rating: 4.5,
      collectedAt: '2024.03.01',
      nickname: '小满',
      rounds: [
        { round: 1, stime: ROUNDS[1]?.stime, etime: ROUNDS[1]?.etime },
        { round: 2, stime: ROUNDS[0]?.stime, etime: null },
      ],
      currentProgressRecords: [
        { time: '2026-01-05', text: '开始阅读' },
        { time: '2026-01-06', text: '读完第1~12页' },
      ],
      labels: ['小说'],
    },
  },
])('tells a service all of a $kind', ({ build, opening, marker, data }) => {
  const [{ prompt }, fingerprint] = build(OPTIONS)
  expect(prompt).toContain(`finished vertical 2:3 ${opening} from`)
  expect(prompt).toContain('“Nomra · 小满”')
  expect(prompt).toContain('use Chinese for supporting labels.')
  expect(prompt).toMatch(/\n\nSTYLE \(journal, version 1\): Warm/)
  // The marker splits the prompt, and all that follows it must be JSON, so the data have to be the
  // last section as long as there is no wish from the user. A missing marker leaves the empty
  // default, on which JSON.parse throws.
  const [, told = ''] = prompt.split(`\n\n${marker}:\n`)
  expect(JSON.parse(told)).toEqual(data)

  // The leading space is trimmed before the cut, so 500 of the 600 letters remain. The wish comes
  // after the data and leaves the rest of the prompt as it was.
  const [wishing] = build({ ...OPTIONS, customPrompt: ` ${'a'.repeat(600)}` })
  expect(wishing.prompt).toBe(`${prompt}\n\nUSER ADDITIONAL REQUIREMENTS:\n${'a'.repeat(500)}`)
  // The style's own text counts only where it is used.
  expect(build({ ...OPTIONS, customStylePrompt: '' })[1]).toBe(fingerprint)
  expect(build({ ...OPTIONS, styleId: 'custom' })[1]).not.toBe(fingerprint)
})

test('a prompt stays within what services take, and the newest stays in it', () => {
  // The month's one record serves as a pattern for 400 copies. Their timestamps rise with the
  // index, so copy 0 is the oldest and copy 399 the newest.
  const [record] = month.item.records
  // The spaces around the number keep the searches below exact: the title of copy 9 is not
  // contained in that of copy 99.
  const title = (n: number) => `第 ${n} 部很长很长的作品的名字`
  const many = Array.from({ length: 400 }, (_, n) => ({
    ...record,
    title: title(n),
    // The newest stands first or last, as the user sorts them.
    shareTimestamp: 1e12 + n,
  }))
  const { prompt, leftOut } = buildCalendarPrompt(
    { ...month, item: { ...month.item, records: many } },
    OPTIONS,
  )
  expect(prompt.length).toBeLessThanOrEqual(32_000)
  // The lower bound shows that the room is used: dropping many more records than necessary would
  // also satisfy the upper limit.
  expect(prompt.length).toBeGreaterThan(31_000)
  // The oldest copies go first, so leftOut is also the index of the oldest one that stays. If 100
  // were left out, copy 99 would be missing and copy 100 present.
  expect(prompt).not.toContain(title(leftOut - 1))
  expect(prompt).toContain(title(leftOut))
  expect(prompt).toContain(title(399))

  const body = '字'.repeat(40_000)
  // A single long body is cut inside its text, and here leftOut counts text rather than records.
  // Of 40,000 characters fewer than 32,000 can stay, since the instructions need room too, hence
  // more than 8,000 left out.
  const long = buildFeedPrompt({ ...feed, elements: { ...feed.elements, body } }, OPTIONS)
  expect(long.prompt).toHaveLength(32_000)
  expect(long.leftOut).toBeGreaterThan(8000)
})
