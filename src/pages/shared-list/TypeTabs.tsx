/*
 * Draws a row of pills, one for all works and one for each type, and reports the key of the pill
 * that is pressed. The choice is held by the parent, and the counts come ready in the tabs.
 */
import { ScrollView } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { Pill } from '@/kit/FilterPills'
import { column } from '@/kit/frames'
import { createStyles } from '@/theme/styles'
import type { ListTypeKey, TypeTab } from '@/views/shared-lists/progress'

export type ShownType = ListTypeKey | 'all'

interface Props {
  tabs: readonly TypeTab[]
  chosen: ShownType
  onChoose: (type: ShownType) => void
}

/** The types of a list's works with their counts, of which one can be looked at alone. */
export function TypeTabs({ tabs, chosen, onChoose }: Props) {
  const styles = useStyles()
  const t = useText()
  // The key 'other' has a text of its own; each other type finds its name under tab_ followed by
  // the key.
  const nameOf = (key: ListTypeKey) =>
    t(key === 'other' ? 'shared_list_type_other' : builtKey(`tab_${key}`))
  // The sum of the types' counts: tabs with 3 and 2 works give 5. Without tabs it is 0, and the
  // pill for all works still appears.
  const all = tabs.reduce((sum, { count }) => sum + count, 0)
  const choices = [
    { key: 'all' as const, text: `${t('all')} ${all}` },
    ...tabs.map(({ key, count }) => ({ key, text: `${nameOf(key)} ${count}` })),
  ]
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.line}
      contentContainerStyle={styles.tabs}
      role="radiogroup"
      accessibilityLabel={t('filter')}
    >
      {choices.map(({ key, text }) => (
        <Pill
          key={key}
          text={text}
          chosen={key === chosen}
          onPress={() => onChoose(key)}
          testID={`shared-list-type-${key}`}
        />
      ))}
    </ScrollView>
  )
}

/**
 * The line neither grows nor shrinks, so it keeps its height beside content that fills the screen.
 */
const useStyles = createStyles(() => ({
  line: { flexGrow: 0, flexShrink: 0, ...column },
  tabs: { gap: 8, paddingHorizontal: 16, paddingVertical: 10 },
}))
