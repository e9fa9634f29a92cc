/*
 * Lists the works whose label_info contains the id of the label in the route. useRows supplies the
 * database records, which are turned into plain data and drawn by EntryList as one RecordViewItem
 * each. The user's settings decide how tags, channels and progress appear, and updateRecord is
 * shared by all items.
 */
import { type RouteProp, useRoute } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { View } from 'react-native'
import { CommonHeader } from '@/components/CommonHeader'
import { EntryList } from '@/components/record-view/EntryList'
import { resolveProgress } from '@/components/record-view/progress'
import { RecordViewItem } from '@/components/record-view/RecordViewItem'
import { resolveChannelList } from '@/components/record-view/record-channels'
import { useRecordUpdate } from '@/components/record-view/useRecordUpdate'
import { useUserChannels } from '@/components/record-view/useUserChannels'
import { useRows } from '@/components/useRows'
import { contains } from '@/db/sql-builder'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import type { RootParams } from '@/types/routes'

/** The works that carry one label, live. */
export function UserItemLabelScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const { id, content } = useRoute<RouteProp<RootParams, 'UserItemLabel'>>().params
  // Read once here and passed down, so that every item on the page follows the same settings.
  const { tagMode, channelMode, progressBarMode, progressBarWidth } = useAtomValue(userSettingAtom)
  const channels = useUserChannels()
  const updateRecord = useRecordUpdate()
  // The query closes over id, which is also given as the last argument, so the label that the rows
  // belong to is known outside the closure too.
  const records = useRows('user_items', (query) => query.where(contains('label_info', id)), id)
  // Before the first answer records is undefined: works is then an empty list and refreshing is
  // true, which tells waiting apart from a label without works. The memo keeps the same array
  // until records changes, so other renders don't convert everything again.
  const works = useMemo(() => records?.map((record) => record.toPureData()) ?? [], [records])

  return (
    <View style={styles.page} testID="works-with-label">
      <CommonHeader title={content} />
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
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
}))
