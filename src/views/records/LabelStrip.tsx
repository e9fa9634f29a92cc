import { useRef, useState } from 'react'
import { ScrollView, type StyleProp, View, type ViewStyle } from 'react-native'
import { Gradient } from '@/kit/Gradient'
import { createStyles } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import { LabelPill } from './LabelPill'

interface Props {
  labels: readonly LabelRef[]
  /** The colour behind the strip, into which its end fades. */
  ground: string
  style?: StyleProp<ViewStyle>
}

/** The labels of a work in one line; when there are too many for it they scroll and its end fades. */
export function LabelStrip({ labels, ground, style }: Props) {
  const styles = useStyles()
  const widths = useRef({ strip: Number.POSITIVE_INFINITY, labels: 0 })
  const [goesOn, setGoesOn] = useState(false)
  const measure = (part: 'strip' | 'labels', width: number) => {
    widths.current[part] = width
    // Rounding may differ by one.
    setGoesOn(widths.current.labels > widths.current.strip + 1)
  }
  return (
    <View style={[styles.strip, style]}>
      <ScrollView
        horizontal
        // With it Android gives every swipe here to the strip, without it to the page around.
        nestedScrollEnabled={goesOn}
        showsHorizontalScrollIndicator={false}
        bounces={false}
        onLayout={({ nativeEvent }) => measure('strip', nativeEvent.layout.width)}
        contentContainerStyle={goesOn && styles.end}
      >
        <View
          style={styles.labels}
          onLayout={({ nativeEvent }) => measure('labels', nativeEvent.layout.width)}
        >
          {labels.map((label) => (
            <LabelPill key={label.id} label={label} />
          ))}
        </View>
      </ScrollView>
      {goesOn && <Gradient colors={[ground, ground]} fadeIn style={styles.fade} />}
    </View>
  )
}

const FADE = 20

const useStyles = createStyles(() => ({
  strip: { flexShrink: 1 },
  labels: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  // The last label can be scrolled out of the fade.
  end: { paddingRight: FADE },
  fade: { position: 'absolute', top: 0, bottom: 0, right: 0, width: FADE },
}))
