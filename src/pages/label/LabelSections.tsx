/*
 * Shows labels under foldable group headings, or as plain chips when there are no groups to tell
 * apart. Which sections are folded is remembered here and is lost when the component goes away;
 * which labels are chosen belongs to the caller. A search opens every section that has a hit and
 * hides the others.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import type { LabelSection } from '@/utils/label-kinds'
import { LabelChips } from './LabelChips'

interface Props {
  sections: readonly LabelSection<LabelRef>[]
  /** While the user searches, everything found is in view. */
  searching: boolean
  chosen: ReadonlySet<string>
  onPress: (id: string) => void
}

/** Labels under the names of their groups, each of which can be folded up. */
export function LabelSections({ sections, searching, chosen, onPress }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Holds the folded ids rather than the open ones, so each section starts open, and so does a
  // group that is added later.
  const [folded, setFolded] = useState<readonly string[]>([])
  const toggle = (id: string) =>
    setFolded((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]))

  // Used with and without headings, so the chips behave and are named alike in both.
  const chips = (labels: readonly LabelRef[]) => (
    <LabelChips labels={labels} chosen={chosen} onPress={onPress} testID="label" />
  )
  const [first] = sections
  // With no section at all, or with the ungrouped one alone, a heading would say nothing, so the
  // chips stand by themselves.
  if (!first || (sections.length === 1 && first.id === '')) return chips(first?.labels ?? [])
  // A group without labels keeps its heading, with a count of 0, except during a search.
  return sections
    .filter(({ labels }) => !searching || labels.length > 0)
    .map(({ id, name, labels }) => {
      // The search overrides the folding without changing it, so the folded sections close again
      // once the search is cleared.
      const isOpen = searching || !folded.includes(id)
      return (
        <View key={id}>
          <Press
            style={styles.head}
            onPress={() => toggle(id)}
            aria-expanded={isOpen}
            testID={`label-group-${id || 'none'}`}
          >
            <Icon
              name={isOpen ? 'chevron-down' : 'chevron-right'}
              size={20}
              color={colors.quietText}
            />
            <Text style={styles.name} numberOfLines={1}>
              {name || t('label_ungrouped')}
            </Text>
            <Text style={styles.count}>{` · ${labels.length}`}</Text>
          </Press>
          {isOpen && chips(labels)}
        </View>
      )
    })
}

/**
 * Only the name may shrink: a long one is cut, and the count after it stays whole.
 */
const useStyles = createStyles(({ colors }) => ({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 2 },
  name: { fontWeight: '600', flexShrink: 1 },
  count: { flexShrink: 0, color: colors.quietText },
}))
