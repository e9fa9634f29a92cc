/*
 * Turns one shared note and its work into a card on paper. The raw values go through signatureOf
 * and buildFeedShareElements to become plain elements, and getFeedShareLayout turns these into
 * slots and a letter size for the chosen template. The archive and quote cards also get the note
 * as HTML, while the poster gets the layout alone.
 */
import { useAtomValue } from 'jotai'
import { userInfoAtom } from '@/state/user-info'
import type { SharedNote, SharedWork } from '@/types/share'
import { Paper } from '../Paper'
import { ArchiveCard } from './ArchiveCard'
import {
  buildFeedShareElements,
  DEFAULT_FEED_SHARE_TEMPLATE_ID,
  getFeedShareLayout,
  getFeedShareTemplate,
  parseRichBody,
  signatureOf,
} from './feed-share'
import { PosterCard } from './PosterCard'
import { QuoteCard } from './QuoteCard'

interface FeedSectionProps {
  item: SharedNote
  relatedItem: SharedWork
  feedTemplateId?: string
}

/** One note as a card. */
export function FeedSection({
  item: feed,
  relatedItem,
  feedTemplateId = DEFAULT_FEED_SHARE_TEMPLATE_ID,
}: FeedSectionProps) {
  const user = useAtomValue(userInfoAtom)
  const elements = buildFeedShareElements(feed, relatedItem, signatureOf(feed, user))
  // Resolved before it is compared: an unknown id becomes 'archive' here, so exactly one card is
  // drawn. Comparing feedTemplateId itself could leave the paper empty.
  const { id } = getFeedShareTemplate(feedTemplateId)
  const layout = getFeedShareLayout(id, elements)
  // As on the note's page.
  const body = {
    layout,
    richBody: parseRichBody(feed.contentJSON),
    withoutPictures: feed.owner !== user.uid,
  }
  return (
    <Paper>
      {id === 'archive' && <ArchiveCard {...body} metaText={elements.creator} />}
      {id === 'poster' && <PosterCard layout={layout} />}
      {id === 'quote' && <QuoteCard {...body} />}
    </Paper>
  )
}
