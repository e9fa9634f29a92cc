/*
 * Draws a row of tab names and keeps the chosen one in the middle. The layout events note where
 * each tab lies and how wide the row is, and a change of the chosen index scrolls by these
 * numbers. The choice itself belongs to the parent: a press just reports the index.
 */
import { useEffect, useRef } from 'react'
import { ScrollView } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { Press } from './Press'
import { Text } from './Text'

interface Props {
  tabs: readonly { key: string; title: string }[]
  chosen: number
  onChoose: (index: number) => void
}

/** The tabs' names in a line that scrolls sideways. */
export function TabTitles({ tabs, chosen, onChoose }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const list = useRef<ScrollView>(null)
  // Kept in refs, since a new measure alone needs no new drawing.
  const places = useRef<{ x: number; width: number }[]>([])
  const room = useRef(0)

  // Depends on the choice alone, so that another render does not undo how far the user has
  // scrolled by hand.
  useEffect(() => {
    const place = places.current[chosen]
    // A tab that has not been laid out yet has no place, and the row stays where it is.
    if (!place) return
    // Puts the middle of the tab in the middle of the row: a tab at 300, 80 wide, in a row of 400
    // gives 300 - 160 = 140.
    list.current?.scrollTo({ x: place.x - (room.current - place.width) / 2 })
  }, [chosen])

  return (
    <ScrollView
      ref={list}
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.tabs}
      onLayout={({ nativeEvent }) => {
        room.current = nativeEvent.layout.width
      }}
      accessibilityRole="tablist"
    >
      {tabs.map(({ key, title }, index) => (
        <Press
          key={key}
          style={styles.tab}
          onPress={() => onChoose(index)}
          onLayout={({ nativeEvent }) => {
            places.current[index] = nativeEvent.layout
          }}
          accessibilityRole="tab"
          aria-selected={index === chosen}
          testID={`head-tab-${key}`}
        >
          <Text
            style={[
              styles.title,
              { color: index === chosen ? colors.activeColor : colors.inactiveColor },
            ]}
            numberOfLines={1}
          >
            {title}
          </Text>
        </Press>
      ))}
    </ScrollView>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  tabs: { alignItems: 'center', paddingHorizontal: 8 },
  tab: {
    minHeight: 44,
    maxWidth: 200,
    justifyContent: 'center',
    paddingHorizontal: 8,
  },
  title: { ...fonts.h4, fontWeight: '600' },
}))
