/*
 * Opens a bottom sheet through a ref and edits a draft date, which reaches the owner only on
 * confirming. `show` sets the draft, the owner's key and the first tab, and the wheels for the day
 * and for the time both change that one draft. The key is kept as it came and goes back with the
 * answer, so one picker can serve several fields.
 */
import { type Ref, useImperativeHandle, useState } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog } from '@/kit/overlays/Dialog'
import { Segments } from '@/kit/Segments'
import { createStyles } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import { type DateInput, toMillis } from '@/utils/days'
import { DateWheels, TimeWheels } from './DateWheels'
import { defaultRange, withinRange } from './date-choices'

export interface DatePickerHandle<K extends string = string> {
  /** Opens at the date, or now without a valid one; the key comes back with what is picked. */
  show(date: DateInput, key?: K): void
}

interface CommonProps<K extends string> {
  /** Adds a tab for the time of day. */
  showTime?: boolean
  ref?: Ref<DatePickerHandle<K>>
}

/**
 * The two kinds of props are told apart by `showForgotDate`, so that an owner without that button
 * need not handle -1 in its callback.
 */
interface PlainProps<K extends string> extends CommonProps<K> {
  showForgotDate?: false
  onPickerConfirm: (value: Date, key?: K) => void
}

interface ForgetfulProps<K extends string> extends CommonProps<K> {
  /** Adds a button that confirms -1: the date is forgotten. */
  showForgotDate: true
  onPickerConfirm: (value: Date | -1, key?: K) => void
}

const TABS = ['date', 'time'] as const
const TAB_NAMES: Record<(typeof TABS)[number], TextKey> = {
  date: 'date_picker_date',
  time: 'date_picker_time',
}

/** A sheet in which one picks a day, and with `showTime` also the time. */
export function DatePicker<K extends string = string>(props: PlainProps<K> | ForgetfulProps<K>) {
  const { showTime = false, ref } = props
  const styles = useStyles()
  const t = useText()
  const [visible, setVisible] = useState(false)
  // Each `show` replaces it; until the first one, today gives the wheels a valid date to draw.
  const [date, setDate] = useState(() => new Date())
  const [key, setKey] = useState<K>()
  const [tab, setTab] = useState<(typeof TABS)[number]>('date')

  useImperativeHandle(
    ref,
    () => ({
      show(start, startKey) {
        // With `||` both NaN and 0 fall back to now. The result is then moved into the range with
        // its time of day kept: 08:00 on a day in 1850 opens as 08:00 on 1 January 1900. The range
        // is worked out anew at each opening, as its end depends on the current year.
        setDate(withinRange(new Date(toMillis(start) || Date.now()), defaultRange()))
        setKey(startKey)
        // Otherwise a sheet last closed on the time tab would open there again.
        setTab('date')
        setVisible(true)
      },
    }),
    [],
  )

  const confirm = () => {
    setVisible(false)
    props.onPickerConfirm(date, key)
  }
  const forget = () => {
    setVisible(false)
    // The button is drawn only with this flag, but TypeScript needs the check too: it narrows the
    // props to the kind whose callback accepts -1.
    if (props.showForgotDate) props.onPickerConfirm(-1, key)
  }

  return (
    <Dialog
      bottom
      visible={visible}
      onDismiss={() => setVisible(false)}
      accessibilityLabel={t(TAB_NAMES.date)}
      testID="date-picker"
    >
      <AnswerBar cancel={() => setVisible(false)} confirm={confirm} testID="picker" />
      {showTime && (
        <View style={styles.tabs}>
          <Segments
            segments={TABS.map((name) => ({
              value: name,
              label: DateFormatter(date, name === 'date' ? 'YYYY-MM-DD' : 'HH:mm'),
              spoken: t(TAB_NAMES[name]),
            }))}
            value={tab}
            onChange={setTab}
            accessibilityLabel={t('date_picker_part')}
            testID="picker-tab"
          />
        </View>
      )}
      {tab === 'date' ? (
        <DateWheels value={date} onChange={setDate} />
      ) : (
        <TimeWheels value={date} onChange={setDate} />
      )}
      {props.showForgotDate && (
        <Button
          kind="secondary"
          title={t('forgot_date')}
          onPress={forget}
          style={styles.forgot}
          testID="picker-forgot"
        />
      )}
    </Dialog>
  )
}

const useStyles = createStyles(() => ({
  tabs: { marginHorizontal: 16, marginBottom: 8 },
  forgot: { marginHorizontal: 16, marginTop: 12 },
}))
