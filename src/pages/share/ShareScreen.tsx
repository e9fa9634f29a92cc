/*
 * Picks the sharing page that fits the type in the route's parameters and hands it the data found
 * there. There is no default case, so each type of share needs its own branch.
 */
import { useParams } from '@/kit/useParams'
import { RankSection } from '@/views/posters/rank/RankSection'
import { CalendarShare } from './CalendarShare'
import { ListShare } from './ListShare'
import { NoteShare } from './NoteShare'
import { SharePage } from './SharePage'
import { WallShare, YearShare } from './WallShare'
import { WorkShare } from './WorkShare'

/** Makes a picture of a part of the record. */
export function ShareScreen() {
  const params = useParams('Share')
  switch (params.type) {
    case 'item':
      return <WallShare />
    case 'annually':
      return <YearShare year={params.year} month={params.month} />
    case 'rank':
      // A rank has no templates, settings or state, so it uses SharePage directly.
      return (
        <SharePage name={params.item.title} title={params.item.title}>
          <RankSection item={params.item} />
        </SharePage>
      )
    case 'feed':
      return <NoteShare item={params.item} relatedItem={params.relatedItem} />
    case 'user-item':
      return <WorkShare item={params.item} />
    case 'shared-list':
      return <ListShare item={params.item} />
    case 'calendar-week':
      // The item is spread, so its fields have to match the props of CalendarShare.
      return <CalendarShare {...params.item} />
  }
}
