import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { contains } from '@/db/sql-builder'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { userSettingAtom } from '@/state/user-setting'
import { useTheme } from '@/theme/styles'
import { EntryList } from '@/views/records/EntryList'
import { resolveProgress } from '@/views/records/progress'
import { RecordViewItem } from '@/views/records/RecordViewItem'
import { resolveChannelList } from '@/views/records/record-channels'
import { useRecordUpdate } from '@/views/records/useRecordUpdate'
import { useUserChannels } from '@/views/records/useUserChannels'
import { useRows } from '@/views/useRows'

/** The works that carry one label, live. */
export function UserItemLabelScreen() {
  const { colors } = useTheme()
  const { id, content } = useParams('UserItemLabel')
  const { tagMode, channelMode, progressBarMode, progressBarWidth } = useAtomValue(userSettingAtom)
  const channels = useUserChannels()
  const updateRecord = useRecordUpdate()
  const records = useRows('user_items', (query) => query.where(contains('label_info', id)), id)
  const works = useMemo(() => records?.map((record) => record.toPureData()) ?? [], [records])

  return (
    <Screen title={content} testID="works-with-label">
      <EntryList
        // A label on these works leads to its own: that list begins at its top.
        key={id}
        entries={works}
        refreshing={!records}
        renderEntry={(item) => (
          <RecordViewItem
            item={item}
            tagMode={tagMode}
            channelMode={channelMode}
            channelList={resolveChannelList(item, channels)}
            progress={resolveProgress(item, progressBarMode)}
            progressWidth={progressBarWidth}
            fadeBackground={colors.pageBackground}
            updateRecord={updateRecord}
          />
        )}
      />
    </Screen>
  )
}
