/*
 * Frames a part of the charts as a card under a heading, and shares the look of the card with
 * others that build their own element.
 */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { cardColor } from './useChartColors'

interface Props {
  title: string
  testID?: string
  children: ReactNode
}

/** A part of the page under its title. */
export function ChartCard({ title, testID, children }: Props) {
  // A dark theme adds a hairline border; in a light one its width is 0 and the ground alone marks
  // the card.
  const styles = usePanelCard()
  return (
    <View style={styles.card} testID={testID}>
      <Text style={styles.title} accessibilityRole="header">
        {title}
      </Text>
      {children}
    </View>
  )
}

/** For cards that are one button. */
export const usePanelCard = createStyles(({ colors, dark, fonts }) => ({
  card: {
    gap: 12,
    padding: 16,
    borderRadius: 14,
    borderWidth: dark ? StyleSheet.hairlineWidth : 0,
    borderColor: colors.entryLine,
    backgroundColor: cardColor(dark, colors.card),
  },
  title: { ...fonts.h4, fontWeight: '600' },
}))
