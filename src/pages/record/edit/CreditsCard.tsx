/*
 * Lists the credits of a work as rows, each with its label, the first name and, for several names,
 * a badge with the total. Which credits appear, and in what order, comes from the form's fields,
 * and the names come from its values. A row edits nothing itself: pressing it calls open with the
 * credit's key.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { groupRow } from '@/kit/frames'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { SettingGroup } from '@/kit/SettingGroup'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { fieldText } from '@/works/entry-fields'
import { countText } from './count-text'
import type { EntryPart } from './entry-part'

/** The people and teams behind the work; each row leads to the names of one credit. */
export function CreditsCard({ form: { fields, values }, open }: EntryPart) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <SettingGroup title={t(fields.group)}>
      {fields.credits.map((key) => {
        // A credit is either a list of names or a single text, so the next lines handle both
        // shapes.
        const credit = values[key]
        const label = t(fields.labels[key])
        const first = Array.isArray(credit) ? credit[0] : credit
        // Zero for a single text and for a list of one, as the name shown already says everything.
        // A list of three names shows the first and counts 3, including the one shown.
        const count = Array.isArray(credit) && credit.length > 1 ? credit.length : 0
        // The comparison makes this false rather than 0 when there is no badge; React Native fails
        // on a bare number outside a Text.
        const total = count > 0 && countText(t, count, fields.teamCredits.includes(key))
        // An empty list or text has no first name, so the row invites the user to add one, in the
        // quiet colour.
        const text = first || fieldText(t, 'entry_add', label)
        return (
          <Press
            key={key}
            style={styles.row}
            onPress={() => open(key)}
            accessibilityLabel={[label, text, total].filter(Boolean).join(', ')}
            testID={`entry-${key}`}
          >
            <Text style={styles.label}>{label}</Text>
            <View style={styles.value}>
              <Text style={[styles.text, !first && styles.empty]} numberOfLines={1}>
                {text}
              </Text>
              {total && <Text style={styles.badge}>{total}</Text>}
            </View>
            <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
          </Press>
        )
      })}
    </SettingGroup>
  )
}

/**
 * The name may shrink and is cut to one line, while the badge may not, so a long name never
 * squeezes the total.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    ...groupRow,
    paddingVertical: 8,
  },
  label: { maxWidth: '45%' },
  value: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
  },
  text: { flexShrink: 1 },
  empty: { color: colors.quietText },
  badge: {
    ...fonts.body,
    flexShrink: 0,
    color: colors.quietText,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 10,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
}))
