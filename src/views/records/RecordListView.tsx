/*
 * Shows the record as one flat list of headers and rows. listEntries flattens the sections,
 * EntryList renders the entries, and the user's view mode picks the kind of row for the whole
 * list.
 */
import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { userSettingAtom } from '@/state/user-setting'
import { EntryList, type RecordViewProps } from './EntryList'
import { listEntries } from './entries'
import { RecordViewItem } from './RecordViewItem'
import { RecordViewLargeItem } from './RecordViewLargeItem'
import { SectionHeader } from './SectionHeader'
import { useRecordProps } from './useRecordProps'

const LARGE_ROWS = 4

interface Props extends RecordViewProps {
  /** The colour behind the list. */
  fadeBackground?: string
}

/** The record as rows under the headers of its sections. */
export function RecordListView({
  sections,
  hideSectionHeader = false,
  fadeBackground,
  ...list
}: Props) {
  const { viewMode } = useAtomValue(userSettingAtom)
  const propsOf = useRecordProps()
  // Works and headers share this array, and rendering tells them apart by the `kind` that headers
  // have. A RecordItem with a field of that name would be drawn as a header.
  const entries = useMemo(
    () => listEntries(sections, hideSectionHeader),
    [sections, hideSectionHeader],
  )
  // Every mode but 4 gets the compact row, an unset one included.
  const Row = viewMode === LARGE_ROWS ? RecordViewLargeItem : RecordViewItem
  return (
    <EntryList
      {...list}
      entries={entries}
      renderEntry={(entry) =>
        'kind' in entry ? (
          <SectionHeader title={entry.title} />
        ) : (
          <Row {...propsOf(entry)} fadeBackground={fadeBackground} />
        )
      }
    />
  )
}
