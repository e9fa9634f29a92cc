/*
 * Shows the publication date and the numeric facts of a work as rows of one settings group. The
 * date row is a button that asks the form to open the date's sheet, while a number is typed
 * straight into its row and reported through change. FactsCard decides once whether label and
 * value stand side by side or stacked, and hands that to the number rows so that the whole card
 * looks alike. Labels, the set of numbers and a default for episodes come from the form's fields,
 * the current texts from its values.
 */
import { useAtomValue } from 'jotai'
import { useWindowDimensions, View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { groupRow } from '@/kit/frames'
import { Input } from '@/kit/Input'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { SettingGroup } from '@/kit/SettingGroup'
import { Text } from '@/kit/Text'
import { focusNextField } from '@/platform/next-field'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { fieldText, unitKey } from '@/works/entry-fields'
import type { FactKey } from '@/works/entry-layouts'
import type { EntryPart } from './entry-part'

const NARROW = 345
const LARGE_TITLE = 19

/** Where label and value do not fit side by side, the value stands below. */
function useCompact(): boolean {
  const { width } = useWindowDimensions()
  // Without the default of 1, a missing scale would turn the division below into NaN, and the
  // width would no longer count.
  const { fontScale = 1 } = useAtomValue(userSettingAtom)
  const { fonts } = useTheme()
  // The width is measured in units of the user's font scale: 390 at scale 1.2 counts as 325 and
  // stacks the rows, at scale 1 it stays 390 and does not. A title size above 19 stacks them at
  // any width.
  return width / fontScale < NARROW || Number(fonts.title.fontSize) > LARGE_TITLE
}

/** The date and the numbers of the type. */
export function FactsCard({ regional, ...part }: EntryPart & { regional?: string }) {
  // Taking regional out leaves part as a plain EntryPart, which can be spread into the number
  // rows.
  const { form, open } = part
  const { fields, values } = form
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const compact = useCompact()
  const date = t(fields.labels.pubdate)
  const noDate = fields.type === 'movie' ? t('entry_select_date') : fieldText(t, 'entry_add', date)
  // The date has its own row above. The last key left here ends the chain of inputs, so isLast is
  // reckoned from this list and not from fields.facts.
  const numbers = fields.facts.filter((key) => key !== 'pubdate')

  return (
    <SettingGroup title={t('entry_details', { type: t(builtKey(`tab_${fields.type}`)) })}>
      <Press
        style={[styles.row, compact && styles.stacked]}
        onPress={() => open('pubdate')}
        accessibilityLabel={`${date}, ${values.pubdate || noDate}`}
        testID="entry-pubdate"
      >
        <Text style={!compact && styles.label}>{date}</Text>
        <View style={styles.value}>
          <View style={styles.texts}>
            <Text style={[!values.pubdate && styles.empty, !compact && styles.right]}>
              {values.pubdate || noDate}
            </Text>
            {regional && (
              <Text style={[styles.regional, !compact && styles.right]}>{regional}</Text>
            )}
          </View>
          <Icon name="calendar-month-outline" size={18} color={colors.quietText} />
        </View>
      </Press>
      {numbers.map((key, index) => (
        <NumberRow
          key={key}
          {...part}
          name={key}
          compact={compact}
          isLast={index === numbers.length - 1}
        />
      ))}
    </SettingGroup>
  )
}

interface NumberRowProps extends EntryPart {
  name: Exclude<FactKey, 'pubdate'>
  compact: boolean
  /**
   * Makes the return key close the keyboard instead of moving to the next field.
   */
  isLast: boolean
}

function NumberRow({
  form: { fields, values },
  change,
  held,
  inputRef,
  name,
  compact,
  isLast,
}: NumberRowProps) {
  const styles = useStyles()
  const t = useText()
  const label = t(fields.labels[name])
  const unit = unitKey(name, values[name])
  // Runs on blur rather than on each change, so that the field can be emptied to type another
  // number. With a default of 12, an empty or blank field becomes 12, while 24 stays.
  const fillIn = () => {
    if (name === 'episodes' && !values.episodes.trim() && fields.defaultEpisodes) {
      change('episodes', fields.defaultEpisodes)
    }
  }
  return (
    <View style={[styles.row, compact && styles.stacked]}>
      <Text style={!compact && styles.label}>{label}</Text>
      <View style={styles.value}>
        <Input
          ref={inputRef(name)}
          style={[styles.number, !compact && styles.right]}
          value={values[name]}
          onChangeText={(text) => change(name, text)}
          onBlur={fillIn}
          keyboardType="number-pad"
          returnKeyType={isLast ? 'done' : 'next'}
          submitBehavior={isLast ? 'blurAndSubmit' : 'submit'}
          onSubmitEditing={isLast ? undefined : focusNextField}
          placeholder={t('record_edit_input_prefix')}
          accessibilityLabel={label}
          held={held}
          testID={`entry-${name}`}
        />
        {unit && <Text style={styles.unit}>{t(unit)}</Text>}
      </View>
    </View>
  )
}

/**
 * The stacked style follows row in the style array and so overrides its direction. A minWidth of 0
 * lets the input shrink and leaves room for the unit.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    ...groupRow,
  },
  stacked: { flexDirection: 'column', alignItems: 'stretch', gap: 0, paddingVertical: 10 },
  label: { maxWidth: '50%' },
  value: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1, paddingVertical: 8 },
  empty: { color: colors.quietText },
  regional: { ...fonts.body, color: colors.quietText, marginTop: 4 },
  right: { textAlign: 'right' },
  number: { flex: 1, minWidth: 0, minHeight: 44 },
  unit: { ...fonts.subtitle, color: colors.quietText },
}))
