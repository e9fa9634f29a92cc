/*
 * Draws one titled section of works, either as a single large card or as a horizontal row of
 * posters. The groups of the section act as tabs: a chosen index, kept here, picks the group, and
 * its items fill the row. A press on a work goes up to the parent through onItemPress, while a
 * press on a tab changes only what is shown here.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { DiscoverSectionData } from '@/types/discover'
import type { SearchHit } from '@/types/search'
import { getItemThumbImage } from '@/utils/images'
import { HistoryCard } from './HistoryCard'

interface Props {
  section: DiscoverSectionData
  onItemPress: (item: SearchHit) => void
}

/** Works under one title: one of them large, or posters in a row that may have several tabs. */
export function DiscoverSection({ section, onItemPress }: Props) {
  const styles = useStyles()
  const t = useText()
  // An index is kept rather than the group itself, so new section data is picked up on the next
  // render without resetting anything.
  const [chosen, setChosen] = useState(0)
  const { section: id, layout, groups = [] } = section
  // New data may bring fewer groups than the index was set for: with index 2 and two groups,
  // groups[2] is undefined and the first group is shown. With no groups the result is undefined
  // too, and the check below ends the render.
  const group = groups[chosen] ?? groups[0]
  const [first] = group?.items ?? []
  // Stands after the hooks, which have to run in the same order on each render. Without a first
  // work the title is left out as well, so no heading stands over nothing.
  if (!group?.items || !first) return null

  const title = (
    <Text style={styles.title} accessibilityRole="header">
      {t(builtKey(`discover_${id}`))}
    </Text>
  )
  // This layout has no tabs and shows just the first work of the group; the rest of its items are
  // not drawn.
  if (layout === 'card') {
    return (
      <View style={styles.section} testID={`discover-${id}`}>
        {title}
        <HistoryCard item={first} onItemPress={onItemPress} />
      </View>
    )
  }
  // Tabs are drawn from two groups on. They are compared with the shown group by identity and not
  // by index, so after the fallback to the first group it is the first tab that is marked.
  return (
    <View style={styles.section} testID={`discover-${id}`}>
      {title}
      {groups.length > 1 && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.tabs}
        >
          {groups.map((tab, index) => (
            <Press
              key={tab.group}
              style={[styles.tab, tab === group && styles.chosenTab]}
              onPress={() => setChosen(index)}
              hitSlop={6}
              accessibilityRole="tab"
              aria-selected={tab === group}
              testID={`discover-tab-${tab.group}`}
            >
              <Text style={[styles.tabText, tab === group && styles.chosenTabText]}>
                {t(builtKey(`discover_group_${tab.group}`))}
              </Text>
            </Press>
          ))}
        </ScrollView>
      )}
      <ScrollView
        // Another group begins at its start.
        key={group.group}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="always"
        contentContainerStyle={styles.posters}
      >
        {group.items.map((item) => (
          <Press
            key={item.id}
            style={styles.poster}
            onPress={() => onItemPress(item)}
            accessibilityLabel={item.title}
            testID="discover-item"
          >
            <Image source={{ uri: getItemThumbImage(item) }} style={styles.picture} lazy />
            <Text style={styles.name} numberOfLines={1}>
              {item.title}
            </Text>
          </Press>
        ))}
      </ScrollView>
    </View>
  )
}

/**
 * Poster and picture share the width of 105, and 105 × 1.5 = 157.5, so a height of 158 is close to
 * 2:3. The tab's radius of 16 is half its least height of 32, which makes its ends round.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  section: { gap: 10 },
  title: { ...fonts.h4, fontWeight: '600', paddingHorizontal: 16 },
  tabs: { gap: 8, paddingHorizontal: 16 },
  tab: {
    minHeight: 32,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 16,
    backgroundColor: colors.entryInner,
  },
  chosenTab: { backgroundColor: colors.text },
  tabText: { ...fonts.subtitle, color: colors.quietText },
  chosenTabText: { color: colors.background },
  posters: { gap: 12, paddingHorizontal: 16 },
  poster: { width: 105, gap: 6 },
  picture: { width: 105, height: 158, borderRadius: 8 },
  name: { ...fonts.body, textAlign: 'center' },
}))
