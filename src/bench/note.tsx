import type { Database } from '@/db/database'
import { OpenedNote } from '@/pages/note/FeedScreen'
import { withAnswers } from './answers'
import { longestTask, type Measurement } from './measure'
import { nextFrame, onStage } from './stage'

const THREADS = 100
const REPLIES = 2
const PAGE = 20
/** In points a frame: as fast as a finger flings a list. */
const STRIDE = 120

const NOTE = {
  id: 'bench-note',
  content: '读到最后一章才明白，开头的那一句话并不是随便写下的。'.repeat(8),
  comments_count: THREADS * (REPLIES + 1),
}

const comment = (objectId: string, replyToComment?: string) => ({
  objectId,
  replyToComment,
  content: '说得好，我也是读到第二遍才看出来的。'.repeat(1 + (objectId.length % 3)),
  createdAt: '2026-01-01T00:00:00.000Z',
  ownerSrc: { objectId: 'other', nickname: '别人', avatar: '#2f6f5e' },
})

/** A thread and its replies. */
const thread = (n: number) => [
  comment(`c${n}`),
  ...Array.from({ length: REPLIES }, (_, i) => comment(`c${n}-${i}`, `c${n}`)),
]

/** What the server would answer. */
function answerTo({ pathname, searchParams }: URL): unknown {
  if (!pathname.includes('/comments/')) return NOTE
  const from = Number(searchParams.get('lastCommentId'))
  const next = from + PAGE
  return {
    list: Array.from({ length: PAGE }, (_, n) => thread(from + n)).flat(),
    nextCursor: String(next),
    hasMore: next < THREADS,
  }
}

const find = (selector: string) => document.querySelector<HTMLElement>(selector)
const END = '[data-testid="section-foot"]'

/** Down through all comments, page by page as they come, with every thread open, and up again. */
const scroll = (database: Database): Promise<number> =>
  withAnswers(answerTo, () =>
    onStage(
      database,
      <OpenedNote opened={{ feed: NOTE }} />,
      () => find('[data-testid="comment"]') !== null,
      () =>
        longestTask(async () => {
          const list = find('[data-testid="note-page-list"]')
          while (list && !find(END)?.textContent) {
            const more = find('[data-testid="more-replies"]')
            // No finger opens a thread and scrolls within one frame.
            if (more) more.click()
            else list.scrollBy(0, STRIDE)
            await nextFrame()
          }
          while (list && list.scrollTop > 0) {
            list.scrollBy(0, -STRIDE)
            await nextFrame()
          }
        }),
    ),
  )

export const NOTE_MEASUREMENTS: Measurement[] = [
  {
    name: 'Note: longest task over 300 comments',
    run: scroll,
    most: 50,
    runs: 3,
  },
]
