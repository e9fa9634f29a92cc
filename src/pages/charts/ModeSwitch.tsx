/*
 * Offers year and month as the two halves of a switch. Both words are first laid out unseen, the
 * wider one gives the width of each half, and only then is the switch drawn.
 */
import { useState } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { useQuickTap } from '@/kit/useQuickTap'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { SegmentSwitch, SWITCH_TEXT } from './SegmentSwitch'
import type { ChartsMode } from './useChartsMode'

interface Props {
  mode: ChartsMode
  onChange: (mode: ChartsMode) => void
}

/** Changes between years and months; its halves are as wide as the longer word needs. */
export function ModeSwitch({ mode, onChange }: Props) {
  const styles = useStyles()
  const t = useText()
  const isQuickTap = useQuickTap()
  // Zero means not measured yet, and keeps the switch away.
  const [width, setWidth] = useState(0)
  // Rounded up so that the word still fits: 41.2 becomes 42.
  const measure = ({ nativeEvent }: LayoutChangeEvent) =>
    setWidth(Math.ceil(nativeEvent.layout.width))
  const falseText = t('statistic_mode_year')
  const trueText = t('statistic_mode_month')
  return (
    <>
      <View style={styles.measure} onLayout={measure} aria-hidden>
        <Text style={styles.text}>{falseText}</Text>
        <Text style={styles.text}>{trueText}</Text>
      </View>
      {width > 0 && (
        <SegmentSwitch
          value={mode === 'month'}
          onValueChange={(ofMonth) => {
            // A tap that counts as quick is dropped, and the mode stays as the parent gave it.
            if (!isQuickTap()) onChange(ofMonth ? 'month' : 'year')
          }}
          falseText={falseText}
          trueText={trueText}
          itemWidth={width + scale(24)}
          testID="charts-mode"
        />
      )}
    </>
  )
}

/**
 * Being absolute, the hidden words take no room in the header. They need the text style of the
 * switch, or the measured width would not suit it.
 */
const useStyles = createStyles(({ fonts }) => ({
  measure: { position: 'absolute', opacity: 0, pointerEvents: 'none' },
  text: SWITCH_TEXT(fonts),
}))
