/*
 * Maps a server message to a function that navigates to the matching screen. The target is looked
 * up at once and the navigation waits for the call, so undefined already tells a caller that there
 * is nothing to open.
 */
import type { ServerMessage } from '@/types/community'
import { navigation } from '@/utils/navigation'
import { readNotice } from './notice'

/** Opens what a message is about; undefined when that has no place to go to. */
export function openerOf(message: ServerMessage): (() => void) | undefined {
  const { type, content, ownerSrc, replyToFeedSrc, refId } = message
  switch (type) {
    case 0: {
      // readNotice hands back a link only if it starts with http; a notice of plain text thus
      // gives undefined.
      const { link } = readNotice(content)
      return link ? () => navigation.navigate('WebView', { url: link }) : undefined
    }
    case 1: {
      if (!ownerSrc) return undefined
      const { objectId: id, avatar } = ownerSrc
      return () => navigation.navigate('UserInfo', { id, info: { avatar } })
    }
    case 2:
    case 3:
    case 4: {
      if (!replyToFeedSrc) return undefined
      const { objectId: id } = replyToFeedSrc
      return () => navigation.navigate('Feed', { feed: { id } })
    }
    case 5:
    case 6:
      if (!refId) return undefined
      return () => navigation.navigate('SharedListDetail', { listId: refId })
    default:
      return undefined
  }
}
