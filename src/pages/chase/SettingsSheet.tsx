/*
 * Shows a bottom sheet in which the user switches a release time on or off, turns wheels to set
 * it, or ends the tracking of the item. Changes to the record go through the one function from
 * useChangeChase, which resolves to true once the write is done and to false after a failure it
 * has already told the user of. The time is shown from local state first and written afterwards,
 * so a failed write has to put the earlier value back.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { TimeWheels } from '@/kit/pickers/DateWheels'
import { SettingRow } from '@/kit/SettingRow'
import { Switch } from '@/kit/Switch'
import { useAlone } from '@/kit/useAlone'
import { createStyles } from '@/theme/styles'
import { releaseMinute } from '@/utils/chase/days'
import { DateFormatter } from '@/utils/dates'
import { goBack } from '@/utils/navigation'
import { FieldRow } from './FieldRow'
import { useChangeChase } from './useChangeChase'

interface Props {
  itemId: string
  time?: string
  visible: boolean
  close: () => void
}

/** The time of day at which episodes come out, and the end of the tracking. */
export function SettingsSheet({ visible, close, ...props }: Props) {
  const t = useText()
  return (
    <BottomSheet
      visible={visible}
      close={close}
      title={t('chase_settings')}
      testID="chase-settings-sheet"
    >
      <Content {...props} />
    </BottomSheet>
  )
}

const FIRST_TIME = '18:00'

function toDate(time: string): Date {
  // The whole minute of the day goes in as the minutes argument, and setHours carries it over:
  // 1110 gives 18:30 today. A time that yields null stands at midnight.
  const date = new Date()
  date.setHours(0, releaseMinute(time) ?? 0, 0, 0)
  return date
}

function Content({ itemId, time }: Pick<Props, 'itemId' | 'time'>) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  const change = useChangeChase(itemId)
  const [turning, setTurning] = useState(false)
  const { alone } = useAlone()
  // The wheels do not wait for the store.
  const [shown, setShown] = useState(time)

  const setTime = async (next: string | undefined) => {
    setShown(next)
    // The old time is taken out by destructuring, so switching it off leaves a record without the
    // key rather than one with an undefined value.
    const written = await change(({ time: _before, ...chase }) =>
      next ? { ...chase, time: next } : chase,
    )
    // This is the prop from the render in which the change was made, so the switch and the wheels
    // return to the value before it.
    if (!written) setShown(time)
  }
  // A second tap would leave the page below as well.
  const stop = () =>
    alone(async () => {
      const stopped = await change(() => null)
      // Both steps wait for the write: after a failure the sheet stays open and the user can try
      // again.
      if (stopped) {
        close()
        goBack()
      }
      return stopped
    })
  return (
    <View style={styles.content}>
      <View style={styles.card}>
        <FieldRow
          title={t('chase_time')}
          value={shown}
          open={turning && shown !== undefined}
          toggle={() => setTurning(!turning)}
          wheels={
            <TimeWheels
              value={toDate(shown ?? FIRST_TIME)}
              onChange={(next) => void setTime(DateFormatter(next, 'HH:mm'))}
            />
          }
          trailing={
            <Switch
              value={shown !== undefined}
              onValueChange={(on) => {
                // Switching on starts at 18:00 and opens the wheels at once; switching off folds
                // them as well.
                void setTime(on ? FIRST_TIME : undefined)
                setTurning(on)
              }}
              accessibilityLabel={t('chase_time')}
              testID="chase-time-switch"
            />
          }
          testID="chase-time-row"
        />
      </View>
      <View style={styles.card}>
        <SettingRow
          title={t('chase_stop')}
          destructive
          chevron={false}
          onPress={stop}
          testID="chase-stop"
        />
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 4 },
  card: { borderRadius: 14, overflow: 'hidden', backgroundColor: colors.entryInner },
}))
