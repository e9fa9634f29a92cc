import { type RouteProp, useRoute } from '@react-navigation/native'
import type { RootParams } from '@/types/routes'
import type { SharedListShare, ShareRouteParams } from '@/types/share'
import { DateFormatter } from '@/utils/dates'
import { FeedSection } from '@/views/posters/note/FeedSection'
import {
  DEFAULT_FEED_SHARE_TEMPLATE_ID,
  FEED_SHARE_TEMPLATES,
} from '@/views/posters/note/feed-share'
import { RankSection } from '@/views/posters/rank/RankSection'
import { SharedListSection } from '@/views/posters/shared-list/SharedListSection'
import {
  DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID,
  SHARED_LIST_SHARE_TEMPLATES,
} from '@/views/posters/shared-list/share-data'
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
    case 'feed':
      return <NoteShare {...params} />
    case 'shared-list':
      return <ListShare item={params.item} />
    default:
      return null
  }
}

type SharedFeed = Extract<ShareRouteParams, { type: 'feed' }>

function NoteShare({ item, relatedItem }: SharedFeed) {
  const { template, cards } = useTemplates(FEED_SHARE_TEMPLATES, DEFAULT_FEED_SHARE_TEMPLATE_ID)
  const { title = '' } = relatedItem
  const name = `${title} ${DateFormatter(item.time || undefined)}`
  return (
    <SharePage name={name} title={title} cards={cards}>
      <FeedSection item={item} relatedItem={relatedItem} feedTemplateId={template} />
    </SharePage>
  )
}

function ListShare({ item }: { item: SharedListShare }) {
  const { cards } = useTemplates(SHARED_LIST_SHARE_TEMPLATES, DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID)
  return (
    <SharePage name={item.title} title={item.title} cards={cards}>
      <SharedListSection item={item} />
    </SharePage>
  )
}
