/*
 * Edits a rule that spreads episodes over weekdays between two dates, and applies it to the record
 * of the series. The fields are a draft in the state of Content; previewRule computes at each
 * render what they would give, and its answer decides the title of the button and whether applying
 * is possible. Autofill replaces the draft with what the catalogues suggest and may find a total
 * that the item lacks. Applying writes the rule to the stored record first and the found total
 * after it.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { View } from 'react-native'
import { fillItemTotal } from '@/db/chase'
import { builtKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { PickerAction } from '@/kit/overlays/PickerBar'
import { SheetHeader } from '@/kit/overlays/SheetHeader'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { Press } from '@/kit/Press'
import { DateWheels } from '@/kit/pickers/DateWheels'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { refreshChaseItem } from '@/search/airing/refresh'
import { chaseCacheAtom } from '@/state/chase-cache'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import type { ActiveChaseSource, DateKey } from '@/types/chase'
import type { ChaseRecord, UserItem } from '@/types/record'
import { RULE_MAX_PER_DAY } from '@/utils/chase/days'
import { applyRule, initChase, ruleDefaults } from '@/utils/chase/rules'
import { chaseCacheKey, getItemTotal, hasAutoSource } from '@/utils/chase/tracking'
import { dayOfKey, formatDateKey } from '@/utils/days'
import { useDatabase } from '@/views/database-context'
import { weekdayKey } from './chase-texts'
import { FieldRow } from './FieldRow'
import { lastEnd, previewRule, withStart } from './rule-fields'
import { useChangeChase } from './useChangeChase'
import { totalOf } from './useChaseStart'
import { useCounts } from './useCounts'

interface ContentProps {
  item: UserItem
  chase: ChaseRecord
  source: ActiveChaseSource
}

interface Props extends ContentProps {
  visible: boolean
  close: () => void
}

/** Puts episodes on the same weekdays of a stretch of time. */
export function RuleSheet({ visible, close, ...props }: Props) {
  const t = useText()
  return (
    <BottomSheet
      visible={visible}
      close={close}
      accessibilityLabel={t('chase_rule')}
      testID="chase-rule-sheet"
    >
      <Content {...props} />
    </BottomSheet>
  )
}

/**
 * The rows that have wheels; the weekdays are always open and need no name here.
 */
type OpenRow = 'from' | 'to' | 'perDay'

function Content({ item, chase, source }: ContentProps) {
  const styles = useStyles()
  const t = useText()
  const database = useDatabase()
  const close = useCloseDialog()
  const change = useChangeChase(item.id)
  // Computed once, when the content mounts, so a change of the record or the source meanwhile does
  // not overwrite what the user has entered.
  const [fields, setFields] = useState(() => ruleDefaults(chase, source, new Date()))
  const [row, setRow] = useState<OpenRow>()
  // Set by pressing the button while the fields give no preview. The warning also asks for the
  // preview to be missing, so it goes as soon as the fields fit.
  const [failed, setFailed] = useState(false)
  // While the autofill runs, a spinner takes the place of its button, so it cannot be pressed a
  // second time.
  const { busy: filling, alone } = useAlone()
  /** Of a record that has none: as the catalogues know it. */
  const [foundTotal, setFoundTotal] = useState<number | null>(null)
  const counts = useCounts(RULE_MAX_PER_DAY)
  // The total of the source goes first, and the one found by the autofill fills in only where that
  // is missing. Without a result the rule cannot be applied.
  const preview = previewRule(chase, { ...source, total: source.total ?? foundTotal }, fields)

  // Replaces the whole draft, including what the user has already changed.
  const autoFill = async () => {
    // Read before the request and used if that fails, so the autofill then works with the last
    // cached answer, if there is one.
    const known = store.get(chaseCacheAtom)[chaseCacheKey(item)]
    const entry = await refreshChaseItem(item).catch(() => known)
    // A total of 0 means that none is known and becomes null, as do other empty values.
    const total = totalOf(item, entry) || null
    const now = new Date()
    // If the catalogues suggest no rule, the one in the record stays.
    const { rule = chase.rule } = initChase(entry, total, formatDateKey(now))
    setFields(ruleDefaults({ ...chase, rule }, { ...source, total }, now, rule?.from))
    // Kept only for an item without a total of its own. As apply writes whatever stands here, this
    // protects a total that the item already has.
    setFoundTotal(getItemTotal(item) ? null : total)
    setRow(undefined)
    setFailed(false)
  }
  // Without a preview the sheet stays open and shows the warning. Otherwise it closes before the
  // writing is done.
  const apply = async () => {
    if (!preview) return setFailed(true)
    close()
    // The rule is applied to the record as stored at that moment, not to the one from the last
    // render, so changes made in between are kept. If it does not fit that record, the record goes
    // back as it was. The fields are stored along with the result, and ruleDefaults gets them
    // again when the sheet is next filled.
    const written = await change((stored) => {
      const filled = applyRule(stored, fields)
      return filled ? { ...filled, rule: fields } : stored
    })
    // The total follows only after the rule has been written. An error here is just logged,
    // because the rule is already stored and remains valid without the total.
    if (!written || !foundTotal) return
    await fillItemTotal(database, item.id, foundTotal).catch((error: unknown) => {
      console.warn('[episode total]:', error)
    })
  }

  const today = formatDateKey(new Date())
  // Gives "2024-05-17" followed by its weekday, or by the word for today if it is the present day.
  const nameOf = (date: DateKey) =>
    `${date} ${t(date === today ? 'chase_today' : weekdayKey(date))}`
  // All rows compare their name with the same state, so opening one closes the other.
  const rowOf = (name: OpenRow) => ({
    open: row === name,
    // Pressing the open row again closes it.
    toggle: () => setRow(row === name ? undefined : name),
    testID: `chase-rule-${name}`,
  })
  // A new start goes through withStart instead of a plain copy, because the range of the end
  // depends on it: the wheels for the end run from the start to lastEnd of the start. The label
  // for the count is found at perDay - 1, which relies on the options beginning at 1 without gaps.
  return (
    <>
      <SheetHeader
        title={t('chase_rule')}
        close={close}
        trailing={
          hasAutoSource(item) &&
          (filling ? (
            <Spinner size="small" style={styles.filling} />
          ) : (
            <PickerAction onPress={() => void alone(autoFill)} testID="chase-rule-autofill">
              {t('chase_rule_autofill')}
            </PickerAction>
          ))
        }
      />
      <SheetScrollView contentContainerStyle={styles.content} bounces={false}>
        <View style={styles.card}>
          <FieldRow
            {...rowOf('from')}
            title={t('chase_rule_from')}
            value={nameOf(fields.from)}
            wheels={
              <DateWheels
                value={dayOfKey(fields.from)}
                onChange={(date) => setFields(withStart(fields, formatDateKey(date)))}
              />
            }
          />
          <Weekdays
            chosen={fields.weekdays}
            onChange={(weekdays) => setFields({ ...fields, weekdays })}
          />
          <FieldRow
            {...rowOf('perDay')}
            title={t('chase_rule_per_day')}
            value={counts[fields.perDay - 1]?.label}
            wheels={
              <View style={styles.wheel}>
                <WheelPicker
                  options={counts}
                  value={fields.perDay}
                  onChange={(perDay) => setFields({ ...fields, perDay })}
                  accessibilityLabel={t('chase_rule_per_day')}
                  testID="chase-rule-count"
                />
              </View>
            }
          />
          <FieldRow
            {...rowOf('to')}
            title={t('chase_rule_until')}
            value={nameOf(fields.to)}
            wheels={
              <DateWheels
                value={dayOfKey(fields.to)}
                first={dayOfKey(fields.from)}
                last={dayOfKey(lastEnd(fields.from))}
                onChange={(date) => setFields({ ...fields, to: formatDateKey(date) })}
              />
            }
          />
        </View>
        {failed && !preview && (
          <Text style={styles.warning} accessibilityRole="alert" testID="chase-rule-invalid">
            {t('chase_rule_invalid')}
          </Text>
        )}
        <Button
          title={preview ? t('chase_rule_apply_count', preview) : t('chase_rule_apply')}
          onPress={apply}
          testID="chase-rule-apply"
        />
      </SheetScrollView>
    </>
  )
}

interface WeekdaysProps {
  chosen: readonly number[]
  onChange: (weekdays: number[]) => void
}

/**
 * Has no state of its own: the chosen days come in, and each press hands a complete new list to
 * the parent.
 */
function Weekdays({ chosen, onChange }: WeekdaysProps) {
  const styles = useStyles()
  const t = useText()
  // Changes only the order in which the days stand. With 1 they run 1, 2, 3, 4, 5, 6, 0, while the
  // numbers that are stored keep their meaning.
  const { weekStartDay = 0 } = useAtomValue(userSettingAtom)
  // Makes a new array in both cases and leaves the given one untouched, as it belongs to the state
  // of the parent. Adding 3 to 1 and 5 gives 1, 3, 5. The plain sort compares as text, which is
  // right here because every weekday has a single digit.
  const toggle = (weekday: number) =>
    onChange(
      chosen.includes(weekday)
        ? chosen.filter((other) => other !== weekday)
        : [...chosen, weekday].sort(),
    )
  return (
    <View style={styles.repeat}>
      <Text>{t('chase_rule_repeat')}</Text>
      <View style={styles.weekdays}>
        {Array.from({ length: 7 }, (_, i) => (i + weekStartDay) % 7).map((weekday) => {
          const isChosen = chosen.includes(weekday)
          return (
            <Press
              key={weekday}
              style={[styles.weekday, isChosen && styles.chosen]}
              onPress={() => toggle(weekday)}
              accessibilityRole="checkbox"
              aria-checked={isChosen}
              accessibilityLabel={t(builtKey(`chase_weekday_${weekday}`))}
              hitSlop={HIT_SLOP}
              testID={`chase-rule-weekday-${weekday}`}
            >
              <Text style={isChosen && styles.chosenText}>
                {t(builtKey(`chase_weekday_short_${weekday}`))}
              </Text>
            </Press>
          )
        })}
      </View>
    </View>
  )
}

/**
 * Widens the touch area of a circle of 38 to 44 across and 46 down, without changing how it looks.
 */
const HIT_SLOP = { top: 4, bottom: 4, left: 3, right: 3 }

/**
 * The card clips its content, so the background of open wheels and rows does not stand out over
 * the rounded corners. The radius of a weekday is half its full width, which makes it a circle.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  filling: { marginRight: 16 },
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 4 },
  card: { borderRadius: 14, overflow: 'hidden', backgroundColor: colors.entryInner },
  wheel: { flexDirection: 'row', paddingHorizontal: 16 },
  repeat: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  weekdays: { flexDirection: 'row', justifyContent: 'space-between', gap: 4 },
  weekday: {
    // Smaller where seven do not fit side by side.
    flexShrink: 1,
    width: 38,
    aspectRatio: 1,
    borderRadius: 19,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryPanel,
  },
  chosen: { backgroundColor: colors.brand },
  chosenText: { fontWeight: '600', color: colors.onBrand },
  warning: { ...fonts.subtitle, color: colors.dangerText, textAlign: 'center' },
}))
