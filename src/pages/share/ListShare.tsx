import { useAtomValue } from 'jotai'
import { userInfoAtom } from '@/state/user-info'
import type { SharedListShare } from '@/types/share'
import { SharedListSection } from '@/views/posters/shared-list/SharedListSection'
import {
  DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID,
  SHARED_LIST_SHARE_TEMPLATES,
} from '@/views/posters/shared-list/share-data'
import { AiSharePage } from './ai/AiSharePage'
import { buildSharedListAiFingerprint, buildSharedListAiPrompt } from './ai/prompts/shared-list'
import { SHARED_LIST_AI_TEMPLATE } from './ai/source'
import { useTemplates } from './useTemplates'

/** A list that several people keep. */
export function ListShare({ item }: { item: SharedListShare }) {
  const { nickname } = useAtomValue(userInfoAtom)
  const cards = useTemplates(
    SHARED_LIST_SHARE_TEMPLATES,
    DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID,
    SHARED_LIST_AI_TEMPLATE,
  )
  const card = <SharedListSection item={item} />
  return (
    <AiSharePage
      name={item.title}
      title={item.title}
      cards={cards}
      source={{
        scope: { kind: 'shared-list', id: item.id },
        board: card,
        describe: (options) => ({
          ...buildSharedListAiPrompt(item, nickname, options),
          fingerprint: buildSharedListAiFingerprint(item, options),
        }),
      }}
    >
      {card}
    </AiSharePage>
  )
}
