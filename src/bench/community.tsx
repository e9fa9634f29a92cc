/*
 * Measures the longest task while the two tabs of the community screen are scrolled from the first
 * card to the last. Instead of a server, answerTo makes up the pages: it reads the cursor from the
 * address and returns the next 20 notes or posts until 200 have been given. scroll puts these
 * answers in place before the screen opens, picks a tab, waits for its first card and then moves
 * on frame by frame until the end of the list shows.
 */
import type { Database } from '@/db/database'
import { CommunityScreen } from '@/pages/community/CommunityScreen'
import type { PlatformPost } from '@/types/platform'
import { withAnswers } from './answers'
import { longestTask, type Measurement } from './measure'
import { nextFrame, onStage, until } from './stage'

/**
 * Ten pages of 20: the last begins at 180, where next is 200 and hasMore turns false.
 */
const CARDS = 200
const PAGE = 20
/** In points a frame: as fast as a finger flings a list. */
const STRIDE = 120

const work = (n: number) => ({
  did: `work-${n}`,
  title: `第 ${n} 部`,
  type: (n % 2) + 1,
  author: ['一位作者', '另一位'],
  publisher: '出版社',
  pubdate: '2008',
  desc: '一个关于时间与记忆的故事。'.repeat(4),
})

const note = (n: number) => ({
  id: `note-${n}`,
  item: `item-${n}`,
  info: work(n),
  owner: 'other',
  avatar: '#2f6f5e',
  nickname: '别人',
  content: '读到最后一章才明白，开头的那一句话并不是随便写下的。'.repeat(3),
  labelInfo: [{ id: 'a', label: 'a', content: '读书笔记' }],
  thumb: 40,
  time: '2026-01-01T00:00:00.000Z',
})

/**
 * The four kinds of post take turns by n % 4, so every page mixes them. The second kind holds ten
 * works of its own, n to n + 9.
 */
const POSTS: ((n: number) => Pick<PlatformPost, 'content_type'> & object)[] = [
  (n) => ({ content_type: 1, feed_data: note(n) }),
  (n) => ({
    content_type: 2,
    payload: { text: '热门', items: Array.from({ length: 10 }, (_, i) => work(n + i)) },
  }),
  (n) => ({ content_type: 3, payload: { title: `榜 ${n}`, desc: '十佳', list: [work(n)] } }),
  (n) => ({ content_type: 4, payload: work(n), platform: { id: 'a', name: '账号' } }),
]

const post = (n: number) => ({
  ...POSTS[n % POSTS.length]?.(n),
  id: `post-${n}`,
  createdAt: '2026-01-01T00:00:00.000Z',
})

/** What the server would answer. */
function answerTo({ pathname, searchParams }: URL): unknown {
  // These two addresses have fixed answers; whatever else is asked gets a page of a list.
  if (pathname.endsWith('platform/accounts')) return [{ id: 'a', name: '账号', following: true }]
  if (pathname.endsWith('follow-completions')) return []
  // The two lists name their cursor differently. The first request may carry neither, and
  // Number(null) is 0, so it starts at the beginning.
  const from = Number(searchParams.get('lastSeqId') ?? searchParams.get('cursor'))
  const next = from + PAGE
  const hasMore = next < CARDS
  // Numbers run on from page to page, 20 to 39 on the second, so no two cards of a list share an
  // id.
  const list = (row: (n: number) => object) => Array.from({ length: PAGE }, (_, n) => row(from + n))
  return pathname.endsWith('platform/discover')
    ? { list: list(post), next_cursor: String(next), has_more: hasMore }
    : { list: list(note), nextSeqId: next, hasMore }
}

const shown = (selector: string) => document.querySelector(selector) !== null

/** Through all cards of a tab, page by page as they come. */
const scroll = (database: Database, tab: string, list: string): Promise<number> =>
  withAnswers(answerTo, () =>
    onStage(
      database,
      <CommunityScreen />,
      () => shown('[data-testid="community"]'),
      async () => {
        document.querySelector<HTMLElement>(`[data-testid="head-tab-${tab}"]`)?.click()
        // Waits for a card before measuring, so that opening the tab and its first page are not
        // part of the result.
        await until(() => shown(`[data-testid="${list}"] [data-testid="note-work"]`))
        return longestTask(async () => {
          const scroller = document.querySelector(`[data-testid="${list}"]`)
          // Ends at the marker and not at a count of cards. Waiting for a frame after each stride
          // also gives the next page time to arrive; without it the loop would block the page.
          while (!shown(`[data-testid="${list}"] [data-testid="list-end"]`)) {
            scroller?.scrollBy(0, STRIDE)
            await nextFrame()
          }
        })
      },
    ),
  )

export const COMMUNITY_MEASUREMENTS: Measurement[] = [
  {
    name: 'Community: longest task over 200 notes',
    run: (database) => scroll(database, 'follow', 'follow-timeline'),
    most: 50,
    runs: 3,
  },
  {
    name: 'Community: longest task over 200 posts',
    run: (database) => scroll(database, 'discover', 'discover-feed'),
    most: 50,
    runs: 3,
  },
]
