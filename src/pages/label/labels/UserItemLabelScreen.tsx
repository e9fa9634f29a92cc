import { useMemo } from 'react'
import { contains } from '@/db/sql-builder'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { useTheme } from '@/theme/styles'
import { EntryList } from '@/views/records/EntryList'
import { RecordViewItem } from '@/views/records/RecordViewItem'
import { useRecordProps } from '@/views/records/useRecordProps'
import { useRows } from '@/views/useRows'

/** The works that carry one label, live. */
export function UserItemLabelScreen() {
  const { colors } = useTheme()
  const { id, content } = useParams('UserItemLabel')
  const propsOf = useRecordProps()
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
          <RecordViewItem {...propsOf(item)} fadeBackground={colors.pageBackground} />
        )}
      />
    </Screen>
  )
}
