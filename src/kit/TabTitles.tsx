import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { ScrollView } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { Press } from './Press'
import { Text } from './Text'

interface Props {
  tabs: readonly { key: string; title: string }[]
  chosen: number
  onChoose: (index: number) => void
}

const MARGIN = 16
const GAP = 16
const LEAST_GAP = 8

/** The tabs' names in a line that scrolls sideways; they move together where that brings all into view. */
export function TabTitles({ tabs, chosen, onChoose }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const list = useRef<ScrollView>(null)
  const places = useRef<{ x: number; width: number }[]>([])
  const room = useRef(0)
  const length = useRef(0)
  const [gap, setGap] = useState(GAP)

  const show = (index: number) => {
    const place = places.current[index]
    if (place) list.current?.scrollTo({ x: place.x - (room.current - place.width) / 2 })
  }
  const showChosen = useEffectEvent(show)
  useEffect(() => showChosen(chosen), [chosen])

  const space = () => {
    const gaps = Math.max(1, tabs.length - 1)
    const fitting = gap + Math.floor((room.current - length.current) / gaps)
    setGap(fitting < LEAST_GAP ? GAP : Math.min(fitting, GAP))
  }

  return (
    <ScrollView
      ref={list}
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={[styles.tabs, { paddingHorizontal: MARGIN - gap / 2 }]}
      onLayout={({ nativeEvent }) => {
        room.current = nativeEvent.layout.width
        space()
        // What stands beside them may have come in since.
        show(chosen)
      }}
      onContentSizeChange={(width) => {
        length.current = width
        space()
      }}
      accessibilityRole="tablist"
    >
      {tabs.map(({ key, title }, index) => (
        <Press
          key={key}
          style={[styles.tab, { paddingHorizontal: gap / 2 }]}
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
  tabs: { alignItems: 'center' },
  tab: {
    minHeight: 44,
    maxWidth: 200,
    justifyContent: 'center',
  },
  title: { ...fonts.h4, fontWeight: '600' },
}))
