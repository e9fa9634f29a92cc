/*
 * Shares a note together with the work it is about. The chosen template shapes the visible card,
 * while drawn posters work from a board and a description made of the same note, work and
 * signature.
 */
import { useAtomValue } from 'jotai'
import { userInfoAtom } from '@/state/user-info'
import type { SharedNote, SharedWork } from '@/types/share'
import { DateFormatter } from '@/utils/dates'
import { FeedSection } from '@/views/posters/note/FeedSection'
import {
  buildFeedShareElements,
  DEFAULT_FEED_SHARE_TEMPLATE_ID,
  FEED_SHARE_TEMPLATES,
  signatureOf,
} from '@/views/posters/note/feed-share'
import { DrawnPostersPage } from './drawn-posters/DrawnPostersPage'
import { buildFeedFingerprint, buildFeedPrompt } from './drawn-posters/prompts/feed'
import { FEED_DRAWN_TEMPLATE } from './drawn-posters/source'
import { useTemplates } from './useTemplates'

interface NoteShareProps {
  item: SharedNote
  relatedItem: SharedWork
}

/** A note, with the work that it is about. */
export function NoteShare({ item, relatedItem }: NoteShareProps) {
  const user = useAtomValue(userInfoAtom)
  const cards = useTemplates(
    FEED_SHARE_TEMPLATES,
    DEFAULT_FEED_SHARE_TEMPLATE_ID,
    FEED_DRAWN_TEMPLATE,
  )
  // A work without a title leaves that part of the name empty. A time of 0 or an empty one is
  // passed as undefined, so DateFormatter falls back on its own default. The board gets no
  // template id, so it does not follow the chosen card.
  return (
    <DrawnPostersPage
      name={`${relatedItem.title ?? ''} ${DateFormatter(item.time || undefined)}`}
      cards={cards}
      source={{
        scope: { kind: 'feed', id: item.id },
        board: <FeedSection item={item} relatedItem={relatedItem} />,
        // The elements are put together on each call, not on each render, and are shared by prompt
        // and fingerprint.
        describe: (options) => {
          const elements = buildFeedShareElements(item, relatedItem, signatureOf(item, user))
          const poster = { feed: item, relatedItem, elements }
          return {
            ...buildFeedPrompt(poster, options),
            fingerprint: buildFeedFingerprint(poster, options),
          }
        },
      }}
    >
      <FeedSection item={item} relatedItem={relatedItem} feedTemplateId={cards.chosen} />
    </DrawnPostersPage>
  )
}
