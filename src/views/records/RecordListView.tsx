import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { userSettingAtom } from '@/state/user-setting'
import { EntryList, type RecordViewProps } from './EntryList'
import { listEntries } from './entries'
import { resolveProgress } from './progress'
import { RecordViewItem } from './RecordViewItem'
import { RecordViewLargeItem } from './RecordViewLargeItem'
import { resolveChannelList } from './record-channels'
import { SectionHeader } from './SectionHeader'
import { useRecordUpdate } from './useRecordUpdate'
import { useUserChannels } from './useUserChannels'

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
  const { viewMode, tagMode, channelMode, progressBarMode, progressBarWidth } =
    useAtomValue(userSettingAtom)
  const channels = useUserChannels()
  const updateRecord = useRecordUpdate()
  const entries = useMemo(
    () => listEntries(sections, hideSectionHeader),
    [sections, hideSectionHeader],
  )
  const Row = viewMode === LARGE_ROWS ? RecordViewLargeItem : RecordViewItem
  return (
    <EntryList
      {...list}
      entries={entries}
      renderEntry={(entry) =>
        'kind' in entry ? (
          <SectionHeader title={entry.title} />
        ) : (
          <Row
            item={entry}
            tagMode={tagMode}
            channelMode={channelMode}
            channelList={resolveChannelList(entry, channels)}
            progress={resolveProgress(entry, progressBarMode)}
            progressWidth={progressBarWidth}
            fadeBackground={fadeBackground}
            updateRecord={updateRecord}
          />
        )
      }
    />
  )
}
