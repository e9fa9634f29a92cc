import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import { TimelineList, type TimelineListProps } from './TimelineList'

interface TimelineScreenProps extends Pick<TimelineListProps, 'selectedTypes' | 'bottomInset'> {
  /** Inside the Calendar tab, which keeps clear of the status bar and has a button over the headers. */
  embedded?: boolean
  /** False while the tab shows something else. */
  isActive?: boolean
}

/** Everything that the user did with their works, and their notes, newest first. */
export function TimelineScreen({
  embedded = false,
  isActive = true,
  ...list
}: TimelineScreenProps) {
  const styles = useStyles()
  const { top } = useSafeAreaInsets()
  const { uid } = useAtomValue(userInfoAtom)
  const focused = useIsFocused()
  return (
    <View style={[styles.page, !embedded && { paddingTop: top }]} testID="timeline">
      {/* Nothing of one user is kept for the next. */}
      <TimelineList
        key={uid}
        {...list}
        uid={uid}
        embedded={embedded}
        inSight={focused && isActive}
      />
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
}))
