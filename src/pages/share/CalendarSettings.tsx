/*
 * Lets a person pick between week and month and step through periods, inside a bottom sheet. The
 * sheet holds no state of its own: the shown period comes in as a prop, and each press hands a
 * complete new view and offset to onChange. The parent has to store that object for the buttons
 * and the marked segment to follow.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { createStyles } from '@/theme/styles'
import type { CalendarPeriodType } from '@/types/share'
import { CALENDAR_WEEK_PERIODS, getCalendarPeriodOffset } from '@/views/posters/calendar/periods'
import { SettingRow, SettingTitle } from './SettingRow'
import type { ShownPeriod } from './useCalendarPoster'

const VIEWS: readonly CalendarPeriodType[] = ['week', 'month']

interface PeriodProps {
  period: ShownPeriod
  /** Every choice gives a new object, which reads the record again. */
  onChange: (period: ShownPeriod) => void
}

interface CalendarSettingsProps extends PeriodProps {
  visible: boolean
  close: () => void
}

/** Which week or month is shown. A choice closes the sheet. */
export function CalendarSettings({ visible, close, ...props }: CalendarSettingsProps) {
  const t = useText()
  return (
    <BottomSheet visible={visible} close={close} title={t('setting')} testID="calendar-settings">
      <Choices {...props} />
    </BottomSheet>
  )
}

/**
 * Rendered inside the sheet, so it takes its way of closing from useCloseDialog, not from the
 * close prop. Changing the view starts again at offset 0, so a distance stepped in weeks is not
 * carried over to months. The period buttons keep the view and derive the next offset from the
 * present one.
 */
function Choices({ period: { view, offset }, onChange }: PeriodProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  // Both kinds of choice pass through here, so the new period is reported before the sheet is
  // asked to close.
  const choose = (next: ShownPeriod) => {
    onChange(next)
    close()
  }
  return (
    <>
      <SettingRow
        title="share_calendar_view"
        segments={VIEWS.map((value) => ({ value, label: t(`share_calendar_view_${value}`) }))}
        value={view}
        onChange={(next) => choose({ view: next, offset: 0 })}
      />
      <SettingTitle title="share_calendar_period" />
      <View style={styles.periods}>
        {CALENDAR_WEEK_PERIODS.map((each) => (
          <Button
            key={each}
            kind="secondary"
            title={t(`share_calendar_${each}_${view}`)}
            onPress={() => choose({ view, offset: getCalendarPeriodOffset(offset, each) })}
            style={styles.period}
            testID={`period-${each}`}
          />
        ))}
      </View>
    </>
  )
}

const useStyles = createStyles(() => ({
  periods: { flexDirection: 'row', gap: 8, paddingTop: 8, paddingHorizontal: 16 },
  period: { flex: 1, paddingHorizontal: 8 },
}))
