import { type ReactNode, type RefObject, useState } from 'react'
import { View } from 'react-native'
import { CaptureFrame } from '@/kit/CaptureFrame'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { CardLetters } from '@/views/posters/CardLetters'
import { shareCardWidth } from '@/views/posters/units'

export const CARD_MARGIN = scale(15)

interface PreviewProps {
  /** Holds just what the picture shows. */
  view: RefObject<View | null>
  children: ReactNode
}

/** The card as the picture will show it. A window that has become narrow sees it smaller. */
export function Preview({ view, children }: PreviewProps) {
  const styles = useStyles()
  const { width } = useAppSize()
  const [height, setHeight] = useState(0)
  const shrink = Math.min(1, (width - 2 * CARD_MARGIN + 1) / shareCardWidth)
  return (
    <View style={shrink < 1 && { width: shareCardWidth * shrink, height: height * shrink }}>
      <View
        pointerEvents="none"
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={[styles.card, shrink < 1 && { transform: [{ scale: shrink }] }]}
      >
        <CaptureFrame view={view} style={styles.ground} testID="share-card">
          <CardLetters>{children}</CardLetters>
        </CaptureFrame>
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  card: { width: shareCardWidth, transformOrigin: 'top left' },
  // A JPEG would turn clear parts black.
  ground: { backgroundColor: colors.pageBackground },
}))
