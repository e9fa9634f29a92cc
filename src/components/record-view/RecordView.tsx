import { useAtomValue } from 'jotai'
import { userSettingAtom } from '@/state/user-setting'
import type { RecordViewProps } from './EntryList'
import { RecordGridView } from './RecordGridView'
import { RecordListView } from './RecordListView'

/** The record as the user likes to see it: in rows, large or small, or as covers. */
export function RecordView(props: RecordViewProps & { fadeBackground?: string }) {
  const { viewMode = 1 } = useAtomValue(userSettingAtom)
  // Each of them begins at the top.
  return viewMode === 1 || viewMode === 4 ? (
    <RecordListView key={viewMode} {...props} />
  ) : (
    <RecordGridView key={viewMode} {...props} />
  )
}
