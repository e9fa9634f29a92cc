import { type ReactNode, type Ref, useState } from 'react'
import { View } from 'react-native'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { shareCardWidth } from '@/views/posters/units'

export const CARD_MARGIN = Number(scale(15))

interface PreviewProps {
  /** Of the view that holds just what the picture shows. */
  ref: Ref<View>
  children: ReactNode
}

/** The card as the picture will show it. A window that has become narrow sees it smaller. */
export function Preview({ ref, children }: PreviewProps) {
  const styles = useStyles()
  const { width } = useAppSize()
  const [height, setHeight] = useState(0)
  const shrink = Math.min(1, (width - 2 * CARD_MARGIN + 1) / shareCardWidth)
  return (
    <View style={shrink < 1 && { width: shareCardWidth * shrink, height: height * shrink }}>
      <View
        ref={ref}
        collapsable={false}
        pointerEvents="none"
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={[styles.card, shrink < 1 && { transform: [{ scale: shrink }] }]}
        testID="share-card"
      >
        {children}
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  card: {
    width: shareCardWidth,
    transformOrigin: 'top left',
    // A JPEG would turn clear parts black.
    backgroundColor: colors.pageBackground,
    overflow: 'hidden',
  },
}))
