import { useAtomValue } from 'jotai'
import { userSettingAtom } from '@/state/user-setting'
import type { RecordViewProps } from './EntryList'
import { type ListType, ownViewOf } from './own-views'
import { RecordGridView } from './RecordGridView'
import { RecordListView } from './RecordListView'
import { FILTER_ALL } from './record-filter'
import { BookSpineShelves } from './spine/BookSpineShelves'
import { MovieTicketWall } from './ticket-wall/MovieTicketWall'

interface Props extends RecordViewProps {
  /** Of the works; with it, the list takes the view that the user chose for the type. */
  type?: ListType
  fadeBackground?: string
}

/** The record as the user likes to see it: in rows, as covers, or as its type may look. */
export function RecordView({ type = FILTER_ALL, ...props }: Props) {
  const setting = useAtomValue(userSettingAtom)
  const { viewMode = 1 } = setting
  const ownView = ownViewOf(type, setting)
  if (ownView === 'shelves') return <BookSpineShelves {...props} />
  if (ownView === 'tickets') return <MovieTicketWall {...props} />
  // Each of them begins at the top.
  return viewMode === 1 || viewMode === 4 ? (
    <RecordListView key={viewMode} {...props} />
  ) : (
    <RecordGridView key={viewMode} {...props} />
  )
}
