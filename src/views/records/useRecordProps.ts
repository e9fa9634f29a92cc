import { useAtomValue } from 'jotai'
import { userSettingAtom } from '@/state/user-setting'
import { resolveProgress } from './progress'
import { resolveChannelList } from './record-channels'
import type { RecordItem } from './record-item'
import { useRecordUpdate } from './useRecordUpdate'
import { useUserChannels } from './useUserChannels'

/** What a row or a cover shows of a record, as the user wants to see their record. */
export function useRecordProps() {
  const {
    tagMode = 1,
    channelMode = 1,
    progressBarMode,
    progressBarWidth,
  } = useAtomValue(userSettingAtom)
  const channels = useUserChannels()
  const updateRecord = useRecordUpdate()
  return (item: RecordItem) => ({
    item,
    hasLabels: tagMode === 1,
    channels: channelMode === 1 ? resolveChannelList(item, channels) : [],
    progress: resolveProgress(item, progressBarMode),
    progressWidth: progressBarWidth,
    updateRecord,
  })
}
