/*
 * Lets the user set how many episodes come out on one day, or take the day out of the schedule.
 * The wheel holds a draft that is written only on saving. Both buttons close the sheet first and
 * then hand useChangeChase a function that works on the record it is given. That function either
 * stores the choice of the user or, where the choice equals the automatic one, restores the day.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { ChaseCalendarDay, DateKey } from '@/types/chase'
import { restoreChaseDay, setChaseDay } from '@/utils/chase/days'
import { dayText, weekdayKey } from './chase-texts'
import { useChangeChase } from './useChangeChase'
import { useCounts } from './useCounts'

interface Props {
  itemId: string
  date?: DateKey
  /** What comes out then; nothing yet for a day without episodes. */
  day?: ChaseCalendarDay
  visible: boolean
  close: () => void
}

/** How many episodes come out on a day. */
export function DaySheet({ visible, close, date, ...props }: Props) {
  const t = useText()
  return (
    <BottomSheet
      visible={visible}
      close={close}
      title={date && `${date} ${t(weekdayKey(date))}`}
      testID="chase-day-sheet"
    >
      {date && <Content {...props} date={date} />}
    </BottomSheet>
  )
}

/**
 * The wheel offers at least this many; a day that already has more extends it.
 */
const LEAST_CHOICES = 50

/**
 * A removed day starts from its automatic count, or from 1 if it has none, so that saving can
 * bring it back.
 */
const firstCount = ({ removed, autoCount, count }: ChaseCalendarDay): number =>
  removed ? (autoCount ?? 1) : count

function Content({ itemId, date, day }: Pick<Props, 'itemId' | 'day'> & { date: DateKey }) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  const change = useChangeChase(itemId)
  // Read once, when the content mounts; a later change of the day does not move the wheel.
  const [count, setCount] = useState(day ? firstCount(day) : 1)
  // The range must include the present and the automatic count: with 60 episodes on the day the
  // limit is 60 and not 50, or the wheel could not stand on its own value.
  const counts = useCounts(Math.max(LEAST_CHOICES, day?.count ?? 0, day?.autoCount ?? 0))

  // Tells whether a choice is what the day would have without the user. With an autoCount of 2,
  // turning the wheel from 3 back to 2 drops the override instead of storing a 2. For clearing,
  // null stands for a day with no automatic episodes.
  const restores = (chosen: number | null) => day !== undefined && day.autoCount === chosen
  const save = () => {
    close()
    void change((chase) =>
      restores(count) ? restoreChaseDay(chase, date) : setChaseDay(chase, date, count),
    )
  }
  const clear = () => {
    close()
    // A day that the user alone had put there goes; another one is marked as removed.
    void change((chase) =>
      restores(null) ? restoreChaseDay(chase, date) : setChaseDay(chase, date, 0),
    )
  }
  // A removed day has no delete button; saving a count is the way to bring it back.
  return (
    <View style={styles.content}>
      {day && (
        <Text style={styles.state} testID="chase-day-text">
          {dayText(day, t)}
        </Text>
      )}
      <View style={styles.wheel}>
        <WheelPicker
          options={counts}
          value={count}
          onChange={setCount}
          accessibilityLabel={t('chase_rule_per_day')}
          testID="chase-day-count"
        />
      </View>
      <View style={styles.actions}>
        {day && !day.removed && (
          <Button
            kind="destructive"
            title={t('chase_day_delete')}
            style={styles.action}
            onPress={clear}
            testID="chase-day-clear"
          />
        )}
        <Button title={t('save')} style={styles.action} onPress={save} testID="chase-day-save" />
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { gap: 12, paddingHorizontal: 16 },
  state: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
  wheel: { flexDirection: 'row' },
  actions: { flexDirection: 'row', gap: 12 },
  action: { flex: 1 },
}))
