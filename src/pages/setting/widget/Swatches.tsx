import { StyleSheet, View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { rgbArrayToHex } from '@/utils/colors'

/** Colours side by side. */
export function Swatches({ colors }: { colors: readonly string[] }) {
  const styles = useStyles()
  return (
    <View style={styles.strip}>
      {colors.map((color, index) => (
        <View key={index} style={[styles.color, { backgroundColor: color }]} />
      ))}
    </View>
  )
}

/** The colours among stored data. */
export const hexColorsOf = (data: unknown): string[] =>
  Array.isArray(data) ? data.flatMap((color) => rgbArrayToHex(color) ?? []) : []

const useStyles = createStyles(({ colors }) => ({
  strip: {
    flexDirection: 'row',
    borderRadius: 6,
    overflow: 'hidden',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.inactiveColor,
  },
  // They overlap, or the ground would shine through between them.
  color: { width: 31, height: 30, marginRight: -1 },
}))
