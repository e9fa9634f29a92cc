import { useState } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import Animated, {
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
} from 'react-native-reanimated'
import { Image } from '@/kit/Image'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { getImageUrl } from '@/utils/images'
import { formatAuthor } from '@/utils/text'
import type { ShownWork } from './shown-note'

/** Scrolled so far, the header is closed. */
export const CLOSED = scale(80)

/** Where the texts go while the header closes, and how far up the cover. */
const TARGET = { x: scale(135), y: scale(-10) }
const COVER_RISE = scale(-50)

/** From open to closed, what lies within the two shares of the way. */
function along(offset: SharedValue<number>, values: [number, number], from = 0): number {
  'worklet'
  return interpolate(offset.get(), [CLOSED * from, CLOSED], values, Extrapolation.CLAMP)
}

interface Props {
  work: ShownWork
  offset: SharedValue<number>
}

/** The work of a note; it gives way while the page is scrolled. */
export function WorkHeader({ work, offset }: Props) {
  const styles = useStyles()
  const { title = '', image = '', customImage = '', author, publisher } = work
  const [place, setPlace] = useState({ x: 0, y: 0 })
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const { x, y } = nativeEvent.layout
    setPlace({ x, y })
  }
  const cover = useAnimatedStyle(() => ({
    opacity: along(offset, [1, 0]),
    transform: [{ translateY: along(offset, [0, COVER_RISE]) }],
  }))
  const texts = useAnimatedStyle(() => ({
    opacity: along(offset, [1, 0]),
    transform: [
      { translateY: along(offset, [0, TARGET.y - place.y]) },
      { translateX: along(offset, [0, TARGET.x - place.x]) },
    ],
  }))
  const lines = [formatAuthor(author, 10), formatAuthor(publisher ? [publisher] : [])]
  return (
    <View style={styles.row} testID="note-page-work">
      <Animated.View style={cover}>
        <Image source={{ uri: getImageUrl({ image, customImage }) }} style={styles.cover} />
      </Animated.View>
      <Animated.View style={[styles.texts, texts]} onLayout={measure}>
        <Text style={styles.title} numberOfLines={2} accessibilityRole="header">
          {title}
        </Text>
        {lines.filter(Boolean).map((line) => (
          <Text key={line} style={styles.line} numberOfLines={1}>
            {line}
          </Text>
        ))}
      </Animated.View>
    </View>
  )
}

/** The work's title in the bar above, once the header has closed. */
export function ClosedTitle({ title, offset }: { title: string; offset: SharedValue<number> }) {
  const styles = useStyles()
  const shown = useAnimatedStyle(() => ({ opacity: along(offset, [0, 1], 0.5) }))
  return (
    <Animated.View style={[styles.closed, shown]} aria-hidden testID="note-page-title">
      <Text style={styles.title} numberOfLines={1}>
        {title}
      </Text>
    </Animated.View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 84,
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  cover: { width: 48, height: 68.235, borderRadius: 8 },
  texts: { flex: 1, gap: 4 },
  closed: { flex: 1 },
  // They stand on the darkened cover in both themes.
  title: { ...fonts.h4, fontWeight: '600', color: '#fff' },
  line: { ...fonts.body, color: 'rgba(255,255,255,0.86)' },
}))
