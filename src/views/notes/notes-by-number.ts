import { type AskPage, byNumber, idOf } from '@/kit/lists/pages'
import type { FeedPage } from '@/services/feeds'
import { deletedNotesAtom } from '@/state/community'
import { store } from '@/state/store'
import type { ServerFeed } from '@/types/server'

const PAGE = 10

/** For notes that the server gives by page number; one that the user deletes makes the others move up. */
export const notesByNumber = (
  ask: (page: number, size: number) => Promise<FeedPage>,
): AskPage<ServerFeed, number> =>
  byNumber(
    PAGE,
    idOf,
    async (page, size) => {
      const { feeds: list, failed } = await ask(page, size)
      return { list, hasMore: list.length === size, failed }
    },
    ({ id }) => !store.get(deletedNotesAtom).has(id),
  )
