/*
 * Shows the share screen of one item by handing DrawnPostersPage its cards, a source to draw from
 * and the normal preview as children. The card chosen through useTemplates reaches that preview as
 * userItemTemplateId, while the board for drawing is the same section without a template. The
 * texts for a drawn poster are put together when describe is called, not on each render.
 */
import { useAtomValue } from 'jotai'
import { useText } from '@/i18n/i18n'
import { userInfoAtom } from '@/state/user-info'
import type { UserItem } from '@/types/record'
import { buildUserItemShareElements } from '@/views/posters/work/elements'
import {
  DEFAULT_USER_ITEM_SHARE_TEMPLATE_ID,
  USER_ITEM_SHARE_TEMPLATES,
} from '@/views/posters/work/templates'
import { UserItemSection } from '@/views/posters/work/UserItemSection'
import { DrawnPostersPage } from './drawn-posters/DrawnPostersPage'
import { buildUserItemFingerprint, buildUserItemPrompt } from './drawn-posters/prompts/user-item'
import { USER_ITEM_DRAWN_TEMPLATE } from './drawn-posters/source'
import { useTemplates } from './useTemplates'

/** A work of the record. */
export function WorkShare({ item }: { item: UserItem }) {
  const t = useText()
  const { nickname } = useAtomValue(userInfoAtom)
  const cards = useTemplates(
    USER_ITEM_SHARE_TEMPLATES,
    DEFAULT_USER_ITEM_SHARE_TEMPLATE_ID,
    USER_ITEM_DRAWN_TEMPLATE,
  )
  return (
    <DrawnPostersPage
      name={item.title}
      title={item.title}
      cards={cards}
      source={{
        scope: { kind: 'user-item', id: item.id },
        board: <UserItemSection item={item} />,
        describe: (options) => {
          // One poster object feeds both the prompt and the fingerprint, so the two speak of the
          // same item, nickname and options.
          const poster = { item, elements: buildUserItemShareElements(item, nickname, t) }
          return {
            ...buildUserItemPrompt(poster, options),
            fingerprint: buildUserItemFingerprint(poster, options),
          }
        },
      }}
    >
      <UserItemSection item={item} userItemTemplateId={cards.chosen} />
    </DrawnPostersPage>
  )
}
