import { useEffect } from 'react'
import { View } from 'react-native'
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'

const LINE_WAY = 200
const LINE_MS = 2500

export interface ScanFrameProps {
  /** Layout units, like the width and the height. */
  topHeight?: number
  width?: number
  height?: number
  showScanBar?: boolean
  /** Draws nothing at all. */
  hideScanner?: boolean
}

/** A clear window in a darkened field, for an owner that wants codes held to one place. */
export function QRScannerRectView({
  topHeight = 200,
  width = 200,
  height = 200,
  showScanBar = true,
  hideScanner = false,
}: ScanFrameProps) {
  const styles = useStyles()
  if (hideScanner) return null
  return (
    <View style={styles.field} pointerEvents="none" testID="scan-frame">
      <View style={[styles.dark, { height: scale(topHeight) }]} />
      <View style={[styles.row, { height: scale(height) }]}>
        <View style={[styles.dark, styles.rest]} />
        <View style={{ width: scale(width) }}>
          <View style={[styles.corner, styles.top, styles.left]} />
          <View style={[styles.corner, styles.top, styles.right]} />
          <View style={[styles.corner, styles.bottom, styles.left]} />
          <View style={[styles.corner, styles.bottom, styles.right]} />
          {showScanBar && <ScanLine />}
        </View>
        <View style={[styles.dark, styles.rest]} />
      </View>
      <View style={[styles.dark, styles.rest]} />
    </View>
  )
}

function ScanLine() {
  const styles = useStyles()
  const way = useSharedValue(0)
  useEffect(() => {
    way.set(withRepeat(withTiming(1, { duration: LINE_MS, easing: Easing.linear }), -1))
  }, [way])
  const place = useAnimatedStyle(() => ({
    transform: [{ translateY: way.get() * scale(LINE_WAY) }],
  }))
  return <Animated.View style={[styles.line, place]} />
}

const GREEN = '#22ff00'
const EDGE = scale(4)

const useStyles = createStyles(() => ({
  field: { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 },
  dark: { backgroundColor: '#0000004D' },
  row: { flexDirection: 'row' },
  rest: { flex: 1 },
  corner: { position: 'absolute', width: 20, height: 20, borderColor: GREEN },
  top: { top: 0, borderTopWidth: EDGE },
  bottom: { bottom: 0, borderBottomWidth: EDGE },
  left: { left: 0, borderLeftWidth: EDGE },
  right: { right: 0, borderRightWidth: EDGE },
  line: { height: 1.5, marginHorizontal: 6, backgroundColor: GREEN },
}))
