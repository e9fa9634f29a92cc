/*
 * Turns a short hand-written list of works into sync rows for one owner: one item row for each
 * work, and one feed row for each note on it. Ages are kept in days and only become timestamps
 * when ownWorks is called, so the rows stay equally old whatever "now" is passed. Items and feeds
 * are tied together by ids drawn from the caller's newId.
 */
import { COMMON } from '@/constants/common'
import type { SyncRow } from '@/types/sync'
import { DAY, HOUR } from './times.js'

interface OwnWork {
  title: string
  type: number
  author: string[]
  /** How many days ago it was finished. */
  days: number
  /** HTML, each with its age in days. */
  notes: [days: number, html: string][]
}

/** Typed in by hand: names and notes as no catalogue has them. */
const WORKS: readonly OwnWork[] = [
  {
    title: '=SUM(我,你)',
    type: COMMON.SHOW,
    author: ['后院剧团'],
    days: 20,
    notes: [
      [
        19,
        '<p>两个人，一张表格，九十分钟。😂</p><ul><li>第一幕：各算各的</li><li>第二幕：合并单元格</li><li>第三幕：<strong>循环引用</strong></li></ul>',
      ],
      [
        18,
        '<blockquote><p>“你把我们的日子都加起来，怎么还是零？”</p></blockquote><p>散场还在想。</p>',
      ],
      [3, '<p>剧团说秋天会再演一轮，已经约好了 🎭</p>'],
    ],
  },
  {
    title: '慢一点,再慢一点',
    type: COMMON.BOOK,
    author: ['外婆'],
    days: 75,
    notes: [
      [
        74,
        '<h3>外婆的菜谱本</h3><ol><li>红烧肉不放水</li><li>汤要等它自己说话</li><li>盐最后放</li></ol><p>👵❤️</p>',
      ],
      [160, '<p>抄到一半，发现有一页是写给我的。</p><p>“小满：火别太大。”</p>'],
    ],
  },
  {
    title: 'Letters, Maps & "Lost" Things',
    type: COMMON.SHOW,
    author: ['City Museum', 'Night Shift'],
    days: 230,
    notes: [
      [
        229,
        '<p>A room full of letters that never arrived ✉️</p><blockquote><p>"If you read this, the bridge is still there."</p></blockquote><ul><li>the map with coffee on it</li><li>a key, 3 < 5 cm</li></ul>',
      ],
      [330, '<p>预展。工作人员还在挂画，<em>灯光</em>已经很好了。</p>'],
    ],
  },
]

/** With the notes on them. */
export function ownWorks(
  owner: string,
  now: number,
  newId: () => string,
): { user_items: SyncRow[]; feeds: SyncRow[] } {
  // Ids are drawn once, before either list is built, because the item's id and did and the feeds'
  // user_item_id must all hold the same value.
  const works = WORKS.map((work) => ({ ...work, id: newId() }))
  return {
    user_items: works.map(({ id, title, type, author, days }) => {
      // Every work counts as a single round of two hours that ended "days" ago: with days 20,
      // etime is now minus 20 days and stime two hours earlier.
      const etime = now - days * DAY
      const stime = etime - 2 * HOUR
      const round = { stime: new Date(stime).toISOString(), etime: new Date(etime).toISOString() }
      return {
        id,
        did: id,
        origin: owner,
        title,
        type,
        author: JSON.stringify(author),
        thumb: 45,
        stime,
        etime,
        time_info: JSON.stringify([round]),
        created_at: stime,
        updated_at: etime,
      }
    }),
    feeds: works.flatMap(({ id, notes }) =>
      notes.map(([days, html]) => {
        // Closing p, li and h3 tags become line breaks before the other tags are dropped, or
        // paragraphs would run together. A bracket followed by a space is no tag, so "3 < 5 cm"
        // survives.
        const time = now - days * DAY
        return {
          id: newId(),
          user_item_id: id,
          content: html
            .replace(/<\/(p|li|h3)>/g, '\n')
            .replace(/<[^ ][^>]*>/g, '')
            .trim(),
          content_json: JSON.stringify(html),
          feed_type: 1,
          feed_time: time,
          created_at: time,
          updated_at: time,
        }
      }),
    ),
  }
}
