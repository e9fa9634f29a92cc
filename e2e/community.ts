/*
 * Answers the app's community requests within the browser test, from data made on the spot. Small
 * makers turn a number into a work, note or post, with times counted back from now, and
 * playCommunity serves these through a route on the page. A matching request is noted first, then
 * aborted or answered. The set of followed accounts is shared: a follow request changes it, and
 * later account lists and the discover feed are built from it.
 */
import type { Page } from '@playwright/test'

const PAGE = 20
const COVER_COLORS = ['#7a5c43', '#43607a', '#4c7a43']

/**
 * The remainders mix the cases: p2, p5 and p8 have no bio, p3 and p7 an empty update_freq, and
 * from p5 on the name is made from the number.
 */
const ACCOUNTS = Array.from({ length: 11 }, (_, i) => ({
  id: `p${i}`,
  name: ['每周好书', 'Nomra公榜', '电影日历', 'Stage Notes', '播客地图'][i] ?? `账号 ${i}`,
  bio:
    i % 3 === 2
      ? ''
      : '每天推荐一部值得看的作品，附上一句话的理由。还有读者来信、幕后故事和冷门佳作。',
  update_freq: ['daily', 'weekly', 'monthly', ''][i % 4],
  avatar: ['#8a4b38', '#3F618F', '#2f6f5e'][i % 3],
}))

const work = (n: number) => ({
  did: `work-${n}`,
  origin: 'douban',
  title: ['三体', '爱乐之城', 'The Dispossessed', '活着'][n % 4] + (n > 3 ? ` ${n}` : ''),
  type: (n % 2) + 1,
  image: '',
  author: ['刘慈欣', 'Damien Chazelle'].slice(0, (n % 2) + 1),
  publisher: '重庆出版社',
  pubdate: '2008',
})

export const note = (n: number) => ({
  id: `note-${n}`,
  item: `item-${n}`,
  title: work(n).title,
  info: work(n),
  owner: 'wu',
  avatar: '#2f6f5e',
  nickname: '吴舟',
  content: `第 ${n} 条笔记。读到最后一章才明白，开头的那一句话并不是随便写下的。`,
  contentJSON: '',
  feedType: 0,
  labelInfo: n % 3 === 0 ? [{ id: 'l', label: 'l', content: '读书笔记' }] : [],
  timeInfo: '[]',
  thumb: 40,
  likes_count: n % 7,
  comments_count: n % 4,
  time: new Date(Date.now() - n * 3600_000).toISOString(),
})

/**
 * The number sets both age and kind: post 6 is 30 hours old and, as 6 % 4 is 2, lists works 6 to
 * 13.
 */
const post = (n: number, account: string) => {
  const { id, name } = ACCOUNTS.find((one) => one.id === account) ?? ACCOUNTS[0]
  const createdAt = new Date(Date.now() - n * 5 * 3600_000).toISOString()
  const about = { id: `${account}-${n}`, createdAt, platform: { id, name } }
  switch (n % 4) {
    case 0:
      return {
        ...about,
        content_type: 4,
        payload: { ...work(n), desc: `推荐第 ${n} 部：一个关于文明与黑暗森林的故事。` },
      }
    case 1:
      return { ...about, content_type: 1, feed_data: note(n) }
    case 2:
      return {
        ...about,
        content_type: 2,
        payload: { text: '本周热门', items: Array.from({ length: 8 }, (_, i) => work(n + i)) },
      }
    default:
      return {
        ...about,
        content_type: 3,
        payload: {
          id: `r${n}`,
          title: '年度十佳图书',
          desc: '由三百位编辑选出',
          image: '',
          list: [work(n)],
        },
      }
  }
}

const paged = <T>(all: T[], cursor: string | null) => {
  // A null cursor becomes 0, the first page. With 45 items the cursor 40 gives the last five and
  // has_more false.
  const from = Number(cursor)
  const end = from + PAGE
  return { list: all.slice(from, end), next_cursor: String(end), has_more: end < all.length }
}

/** Plays the community's server for a page; the answer tells what the app has sent. */
export async function playCommunity(
  page: Page,
  { posts = 45, notes = 45, followed = [] as string[], down = false } = {},
) {
  const follows = new Set<string>(followed)
  // The caller gets this same object, so setting down on it later counts from the next request on.
  const server = { follows, sent: [] as string[], down }
  const accounts = () => ACCOUNTS.map((one) => ({ ...one, following: follows.has(one.id) }))
  // Posts go round the given accounts in turn; without an account there are none.
  const feed = (of: string[]) =>
    Array.from({ length: of.length ? posts : 0 }, (_, n) => post(n, of[n % of.length] ?? ''))
  await page.route(
    /\/api\/(platform|feeds\/(timeline|follow-completions)|record\/daily)/,
    async (route) => {
      const url = new URL(route.request().url())
      const path = url.pathname.replace('/api/', '')
      server.sent.push(path + url.search)
      if (server.down) return route.abort()
      const answer = (data: unknown) => route.fulfill({ json: { code: 200, data } })
      const cursor = url.searchParams.get('cursor')
      // For platform/accounts/p3/posts the id is p3 and feeds is posts. The longer path has an id
      // too, so feeds must be checked before id.
      const [, , id, feeds] = path.split('/')
      if (path === 'platform/accounts') return answer(accounts())
      if (path === 'platform/follows') {
        const { platform_id, action } = route.request().postDataJSON()
        if (action === 'follow') follows.add(platform_id)
        else follows.delete(platform_id)
        return answer(null)
      }
      if (path === 'platform/discover') return answer(paged(feed([...follows]), cursor))
      if (feeds) return answer(paged(feed([id ?? '']), cursor))
      if (id) return answer(accounts().find((one) => one.id === id))
      if (path === 'feeds/timeline') {
        const from = Number(url.searchParams.get('lastSeqId'))
        const all = Array.from({ length: notes }, (_, n) => note(n))
        return answer({
          list: all.slice(from, from + PAGE),
          nextSeqId: from + PAGE,
          hasMore: from + PAGE < notes,
        })
      }
      if (path === 'feeds/follow-completions') {
        // There are three colours for four remainders, so items 3 and 7 come without an image.
        return answer(
          Array.from({ length: notes ? 8 : 0 }, (_, n) => ({
            user_item_id: `c${n}`,
            owner_id: 'wu',
            item_title: work(n).title,
            item_image: COVER_COLORS[n % 4] ?? '',
            thumb: n % 3 ? 40 : -1,
            nickname: '吴舟',
            etime: new Date(Date.now() - n * 9 * 3600_000).toISOString(),
          })),
        )
      }
      // Pages count from 1. Of 33 people page 1 gives 20 and page 2 gives 13; for page 3 the
      // length would be -7, which Array.from takes as 0.
      const from = (Number(url.searchParams.get('page')) - 1) * PAGE
      return answer(
        Array.from({ length: Math.min(PAGE, 33 - from) }, (_, n) => ({
          owner: `u${from + n}`,
          nickname: `记录者 ${from + n}`,
          avatar: COVER_COLORS[n % 3],
          updatedAt: n % 4 ? '2026-12-30 21:14' : '',
          record: 30 - Math.floor((from + n) / 2),
        })),
      )
    },
  )
  return server
}
