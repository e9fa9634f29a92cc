import { useState } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Input } from '@/kit/Input'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog, useCloseDialog } from '@/kit/overlays/Dialog'
import { Press } from '@/kit/Press'
import { SettingSwitch } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { speak } from '@/platform/spoken'
import { createStyles } from '@/theme/styles'
import { clamp } from '@/utils/numbers'
import type { ProgressInput } from './progress-mode'

const MOST_DIGITS = 5
const MOST = 99999

const digits = (text: string): string => text.replace(/\D/g, '').slice(0, MOST_DIGITS)

const UNITS: readonly TextKey[] = [
  'record_progress_unit_episode',
  'record_progress_unit_page',
  'record_progress_unit_issue',
  'record_progress_unit_chapter',
]

interface Props {
  /** What the round holds now; null while the dialog is closed. */
  value: ProgressInput | null
  /** False keeps the dialog open: something is wrong with the numbers. */
  onConfirm: (value: ProgressInput) => boolean
  onClose: () => void
}

/** Where a round stands, what it counts up to, and in which unit. */
export function ProgressDialog({ value, onConfirm, onClose }: Props) {
  const t = useText()
  return (
    <Dialog
      visible={value !== null}
      bottom
      useKeyboardAvoiding
      onDismiss={onClose}
      accessibilityLabel={t('record_progress_edit')}
      testID="progress-dialog"
    >
      {value && <Content value={value} onConfirm={onConfirm} />}
    </Dialog>
  )
}

function Content({ value, onConfirm }: { value: ProgressInput; onConfirm: Props['onConfirm'] }) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  const [current, setCurrent] = useState(digits(value.current))
  const [total, setTotal] = useState(digits(value.total))
  const [unit, setUnit] = useState(value.unit)
  const [infinity, setInfinity] = useState(value.infinity)

  const bounded = !infinity && Number(total) > 0
  const most = bounded ? Number(total) : MOST
  const step = (by: 1 | -1) => {
    const next = Math.max(0, Number(current) + by)
    setCurrent(String(next))
    speak(t(bounded ? 'work_step_now' : 'work_step_now_open', { step: next, total, unit }))
  }
  const confirm = () => {
    if (onConfirm({ current, total, unit, infinity })) close()
  }
  const units = [...UNITS.map((key) => t(key)), '%']
  return (
    <>
      <AnswerBar
        title={t('record_progress_edit')}
        cancel={close}
        confirm={confirm}
        testID="progress"
      />
      <View style={styles.content}>
        <View style={styles.card}>
          <View style={styles.row}>
            <Text style={styles.label}>{t('record_progress_current')}</Text>
            <IconButton
              name="minus"
              onPress={() => step(-1)}
              disabled={Number(current) <= 0}
              accessibilityLabel={t('record_progress_decrease')}
              testID="progress-decrease"
            />
            <Input
              value={current}
              onChangeText={(text) => setCurrent(digits(text))}
              placeholder={t('record_edit_input_prefix')}
              keyboardType="number-pad"
              accessibilityLabel={t('record_progress_current')}
              style={[styles.current, current !== '' && styles.filled]}
              testID="progress-current"
            />
            <IconButton
              name="plus"
              onPress={() => step(1)}
              disabled={Number(current) >= most}
              accessibilityLabel={t('record_progress_increase')}
              testID="progress-increase"
            />
          </View>
          {!infinity && (
            <View style={[styles.row, styles.line]}>
              <Text style={styles.label}>{t('record_progress_total')}</Text>
              <Input
                value={total}
                onChangeText={(text) => setTotal(digits(text))}
                placeholder={t('record_edit_input_prefix')}
                keyboardType="number-pad"
                accessibilityLabel={t('record_progress_total')}
                style={styles.value}
                testID="progress-total"
              />
            </View>
          )}
          {bounded && (
            <View style={styles.track}>
              <View
                style={[
                  styles.done,
                  { width: `${clamp((Number(current) / most) * 100, 0, 100)}%` },
                ]}
              />
            </View>
          )}
        </View>
        <View style={styles.card}>
          <SettingSwitch
            title={t('record_progress_total_unLimit')}
            subtitle={t('record_progress_infinity_hint')}
            value={infinity}
            onValueChange={setInfinity}
            testID="progress-infinity"
          />
          <View style={[styles.row, styles.line]}>
            <Text style={styles.label}>{t('record_progress_unit')}</Text>
            <Input
              value={unit}
              onChangeText={setUnit}
              placeholder={t('record_edit_input_prefix')}
              accessibilityLabel={t('record_progress_unit')}
              style={styles.value}
              testID="progress-unit"
            />
          </View>
          <View
            style={styles.units}
            role="radiogroup"
            accessibilityLabel={t('record_progress_unit')}
          >
            {units.map((word) => (
              <Press
                key={word}
                style={[styles.unit, word === unit && styles.chosen]}
                hitSlop={4}
                onPress={() => setUnit(word)}
                accessibilityRole="radio"
                aria-checked={word === unit}
                testID="progress-unit-choice"
              >
                <Text style={word === unit ? styles.chosenText : undefined}>{word}</Text>
              </Press>
            ))}
          </View>
        </View>
      </View>
    </>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8 },
  card: { borderRadius: 14, overflow: 'hidden', backgroundColor: colors.entryInner },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  line: { borderTopWidth: 1, borderTopColor: colors.entryLine },
  label: { ...fonts.title, flexShrink: 1, marginRight: 'auto' },
  current: {
    width: 96,
    flexShrink: 0,
    height: 44,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  filled: { ...fonts.h3, fontWeight: '700' },
  value: { flex: 1, height: 44, textAlign: 'right', fontVariant: ['tabular-nums'] },
  track: {
    height: 4,
    marginHorizontal: 16,
    marginBottom: 14,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: colors.entryLine,
  },
  done: { height: 4, backgroundColor: colors.brand },
  units: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 16, paddingTop: 4 },
  unit: {
    minWidth: 48,
    height: 36,
    paddingHorizontal: 12,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryPanel,
  },
  chosen: { backgroundColor: colors.brand },
  chosenText: { fontWeight: '600', color: colors.onBrand },
}))
