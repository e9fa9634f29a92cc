/*
 * Puts the calendar tab together: the options button, the year and the sheet in which display and
 * types are chosen. One hook holds these choices and they go to the views as well as to the sheet,
 * so a change made in the sheet reaches the views behind it. The timeline comes in addition to the
 * year view, which stays mounted.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { IconButton } from '@/kit/IconButton'
import { createStyles } from '@/theme/styles'
import { CALENDAR_HEADER_HEIGHT } from './geometry'
import { OptionsSheet } from './OptionsSheet'
import { TimelineScreen } from './timeline/TimelineScreen'
import { useCalendarChoices } from './useCalendarChoices'
import { YearView } from './YearView'

/** The user's record by days, in the display that was chosen last. */
export function CalendarScreen() {
  const styles = useStyles()
  const t = useText()
  const { top } = useSafeAreaInsets()
  const choices = useCalendarChoices()
  const [choosing, setChoosing] = useState(false)
  const { display, types } = choices
  return (
    <View style={[styles.page, { paddingTop: top }]}>
      <CommonStatusBar />
      {/* Before the year, through which keys take long. */}
      <IconButton
        name="dots-horizontal"
        style={[styles.options, { top }]}
        onPress={() => setChoosing(true)}
        accessibilityLabel={t('more')}
        testID="calendar-more"
      />
      <YearView types={types} display={display} />
      {display === 'timeline' && <TimelineScreen embedded selectedTypes={types} />}
      <OptionsSheet visible={choosing} close={() => setChoosing(false)} choices={choices} />
    </View>
  )
}

/**
 * The button comes first in the tree, so without the `zIndex` the year would lie over it. Being
 * absolute, it ignores the padding of the page and gets `top` on its own.
 */
const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  options: { position: 'absolute', right: 4, zIndex: 1, height: CALENDAR_HEADER_HEIGHT },
}))
