import { type RouteProp, useRoute } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { userInfoAtom } from '@/state/user-info'
import type { RootParams } from '@/types/routes'
import type { SharedListShare } from '@/types/share'
import { RankSection } from '@/views/posters/rank/RankSection'
import { SharedListSection } from '@/views/posters/shared-list/SharedListSection'
import {
  DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID,
  SHARED_LIST_SHARE_TEMPLATES,
} from '@/views/posters/shared-list/share-data'
import { AiSharePage } from './ai/AiSharePage'
import { buildSharedListAiFingerprint, buildSharedListAiPrompt } from './ai/prompts/shared-list'
import { SHARED_LIST_AI_TEMPLATE } from './ai/source'
import { CalendarShare } from './CalendarShare'
import { SharePage } from './SharePage'
import { useTemplates } from './useTemplates'
import { WallShare, YearShare } from './WallShare'

/** Makes a picture of a part of the record. */
export function ShareScreen() {
  const { params } = useRoute<RouteProp<RootParams, 'Share'>>()
  switch (params.type) {
    case 'item':
      return <WallShare />
    case 'annually':
      return <YearShare year={params.year} month={params.month} />
    case 'rank':
      return (
        <SharePage name={params.item.title} title={params.item.title}>
          <RankSection item={params.item} />
        </SharePage>
      )
    case 'shared-list':
      return <ListShare item={params.item} />
    case 'calendar-week':
      return <CalendarShare {...params.item} />
    default:
      return null
  }
}

function ListShare({ item }: { item: SharedListShare }) {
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
          prompt: buildSharedListAiPrompt(item, nickname, options),
          fingerprint: buildSharedListAiFingerprint(item, options),
        }),
      }}
    >
      {card}
    </AiSharePage>
  )
}
