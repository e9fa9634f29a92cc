import { useAtomValue } from 'jotai'
import { useEffect, useMemo } from 'react'
import { userInfoAtom } from '@/state/user-info'
import type { SharedNote, SharedWork } from '@/types/share'
import { Paper } from '../Paper'
import { ArchiveCard } from './ArchiveCard'
import {
  buildFeedShareElements,
  DEFAULT_FEED_SHARE_TEMPLATE_ID,
  type FeedShareElements,
  getFeedShareLayout,
  getFeedShareTemplate,
  parseRichBody,
  signatureOf,
} from './feed-share'
import { PosterCard } from './PosterCard'
import { QuoteCard } from './QuoteCard'

export interface SharedNoteData {
  feed: SharedNote
  relatedItem: SharedWork
  elements: FeedShareElements
  richBody: string
}

interface FeedSectionProps {
  item: SharedNote
  relatedItem: SharedWork
  feedTemplateId?: string
  /** Told what stands on the card, and again whenever that changes. */
  onReady?: (data: SharedNoteData) => void
}

/** One note as a card. */
export function FeedSection({
  item: feed,
  relatedItem,
  feedTemplateId = DEFAULT_FEED_SHARE_TEMPLATE_ID,
  onReady,
}: FeedSectionProps) {
  const user = useAtomValue(userInfoAtom)
  const nickname = signatureOf(feed, user)
  const elements = useMemo(
    () => buildFeedShareElements(feed, relatedItem, nickname),
    [feed, relatedItem, nickname],
  )
  const richBody = parseRichBody(feed.contentJSON)
  const isKnown = !!feed.id && !!relatedItem.id

  useEffect(() => {
    if (isKnown) onReady?.({ feed, relatedItem, elements, richBody })
  }, [isKnown, feed, relatedItem, elements, richBody, onReady])

  if (!isKnown) return null
  const { id } = getFeedShareTemplate(feedTemplateId)
  const layout = getFeedShareLayout(id, elements)
  // As on the note's page.
  const body = { layout, richBody, withoutPictures: feed.owner !== user.uid }
  return (
    <Paper>
      {id === 'archive' && <ArchiveCard {...body} metaText={elements.creator} />}
      {id === 'poster' && <PosterCard layout={layout} />}
      {id === 'quote' && <QuoteCard {...body} />}
    </Paper>
  )
}
