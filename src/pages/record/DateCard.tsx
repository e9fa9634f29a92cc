/*
 * Lets the user pick when a work was begun and finished, with rows that depend on the stage. One
 * DatePicker serves both fields: a row opens it with its field's key, and the confirm handler gets
 * that key back to know which date to change. The card stores no dates itself; a confirmed or
 * cleared date goes to the caller as a new RecordDates object.
 */
import { useRef } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { ClearButton } from '@/kit/ClearButton'
import { DatePicker, type DatePickerHandle } from '@/kit/pickers/DatePicker'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { Stage } from '@/types/item'
import { DateFormatter } from '@/utils/dates'
import {
  applyDateConfirm,
  type DateField,
  isValidDateValue,
  type PickedDate,
  type RecordDates,
  resolvePickerInitialDate,
} from './record-dates'

interface Props {
  stage: Exclude<Stage, 'todo'>
  dates: RecordDates
  onChange: (dates: RecordDates) => void
}

/** When a work was begun and finished. */
export function DateCard({ stage, dates, onChange }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const picker = useRef<DatePickerHandle<DateField>>(null)
  const { stime, etime } = dates
  // At the stage 'done' this chooses between the start row with its clear button and the row that
  // offers to add a start, so the two never show together. With a finish date of -1 and no start,
  // neither appears.
  const isStarted = isValidDateValue(stime)

  const pick = (key: DateField) => () => {
    // For a finished work the finish date is passed along as a fallback for the start. With
    // `stime` null and `etime` on 9 May, the picker's first date is resolved from null and 9 May.
    const fallback = key === 'stime' && stage === 'done' ? etime : null
    // The key travels through the picker and returns on confirm. Without a mounted picker the
    // press does nothing.
    picker.current?.show(resolvePickerInitialDate(dates[key], fallback), key)
  }
  const row = (title: string, key: DateField) => (
    <SettingRow
      title={title}
      trailing={<DateText date={dates[key]} />}
      onPress={pick(key)}
      testID={`record-${key}`}
    />
  )
  return (
    <>
      <SettingGroup>
        {stage === 'doing' && row(t('start_date'), 'stime')}
        {stage === 'done' && isStarted && (
          <View style={styles.start}>
            <View style={styles.grow}>{row(t('start_date'), 'stime')}</View>
            <ClearButton
              color={colors.inactiveColor}
              onPress={() => onChange({ ...dates, stime: null })}
              accessibilityLabel={t('clear_start_date')}
              testID="record-stime-clear"
            />
          </View>
        )}
        {stage === 'done' && row(t('finish_date'), 'etime')}
        {stage === 'done' && !isStarted && etime !== -1 && (
          <SettingRow
            icon="plus"
            title={t('select_start_date_optional')}
            chevron={false}
            onPress={pick('stime')}
            testID="record-stime-add"
          />
        )}
      </SettingGroup>
      <DatePicker<DateField>
        ref={picker}
        showForgotDate
        onPickerConfirm={(value, key = 'stime') =>
          onChange(applyDateConfirm(dates, value, key, stage))
        }
      />
    </>
  )
}

/**
 * -1 is a mark and not a time, so it is tested first and gets its own text before anything is
 * formatted as a date. What is neither the mark nor a valid date shows the prompt to choose one.
 */
function DateText({ date }: { date: PickedDate | null }) {
  const styles = useStyles()
  const t = useText()
  if (date === -1) return <Text>{t('record_archive')}</Text>
  if (isValidDateValue(date)) return <Text>{DateFormatter(date)}</Text>
  return <Text style={styles.none}>{t('chose_date')}</Text>
}

/**
 * `grow` gives the start row the width that the clear button beside it leaves.
 */
const useStyles = createStyles(({ colors }) => ({
  start: { flexDirection: 'row', alignItems: 'center' },
  grow: { flex: 1 },
  none: { color: colors.quietText },
}))
