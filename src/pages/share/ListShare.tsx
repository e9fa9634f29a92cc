/*
 * Turns a shared list into a card to share or a drawn poster. The item from the route feeds
 * everything: the card, the file name, the title, and the prompt and fingerprint that are built
 * when describe is called.
 */
import { useAtomValue } from 'jotai'
import { userInfoAtom } from '@/state/user-info'
import type { SharedListShare } from '@/types/share'
import { SharedListSection } from '@/views/posters/shared-list/SharedListSection'
import {
  DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID,
  SHARED_LIST_SHARE_TEMPLATES,
} from '@/views/posters/shared-list/share-data'
import { DrawnPostersPage } from './drawn-posters/DrawnPostersPage'
import {
  buildSharedListFingerprint,
  buildSharedListPrompt,
} from './drawn-posters/prompts/shared-list'
import { SHARED_LIST_DRAWN_TEMPLATE } from './drawn-posters/source'
import { useTemplates } from './useTemplates'

/** A list that several people keep. */
export function ListShare({ item }: { item: SharedListShare }) {
  const { nickname } = useAtomValue(userInfoAtom)
  const cards = useTemplates(
    SHARED_LIST_SHARE_TEMPLATES,
    DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID,
    SHARED_LIST_DRAWN_TEMPLATE,
  )
  // One element serves both as the visible card and as the board for drawing, so a change to it
  // shows in both.
  const card = <SharedListSection item={item} />
  return (
    <DrawnPostersPage
      name={item.title}
      title={item.title}
      cards={cards}
      source={{
        scope: { kind: 'shared-list', id: item.id },
        board: card,
        // The nickname goes into the prompt alone; the fingerprint is given just the item and the
        // options.
        describe: (options) => ({
          ...buildSharedListPrompt(item, nickname, options),
          fingerprint: buildSharedListFingerprint(item, options),
        }),
      }}
    >
      {card}
    </DrawnPostersPage>
  )
}
