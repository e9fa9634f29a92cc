/*
 * Collects the posts of content type 3 by asking a paged source for one page after another, until
 * six are found or the pages end.
 */
import type { PlatformPost, PlatformPostPage } from '@/types/platform'

const MOST = 6

export type RankPost = Extract<PlatformPost, { content_type: 3 }>

const isRanking = (post: PlatformPost): post is RankPost => post.content_type === 3

/** The newest rankings among an account's posts, from as many pages as that takes. */
export async function firstRankings(
  askPage: (cursor: string | null) => Promise<PlatformPostPage>,
): Promise<RankPost[]> {
  const found: RankPost[] = []
  let cursor: string | null = null
  for (;;) {
    const page: PlatformPostPage = await askPage(cursor)
    found.push(...page.list.filter(isRanking))
    // A cursor equal to the one just sent would bring the same page again without end, so it stops
    // the loop as a missing one does.
    const isLast = !page.hasMore || !page.cursor || page.cursor === cursor
    if (isLast || found.length >= MOST) return found.slice(0, MOST)
    cursor = page.cursor
  }
}
