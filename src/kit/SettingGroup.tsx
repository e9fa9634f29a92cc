import { Children, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { Text } from './Text'

interface SettingGroupProps {
  title?: string
  /** An explanation under the card. */
  note?: string
  children: ReactNode
}

/** Rows on a card, parted by hairlines. */
export function SettingGroup({ title, note, children }: SettingGroupProps) {
  const styles = useStyles()
  return (
    <View style={styles.group}>
      {title && (
        <Text style={styles.title} accessibilityRole="header">
          {title}
        </Text>
      )}
      <View style={styles.card}>
        {/* `toArray` leaves out the rows that are not shown. */}
        {Children.toArray(children).map((row, index) => (
          <View key={index} style={index > 0 && styles.line}>
            {row}
          </View>
        ))}
      </View>
      {note && <Text style={styles.note}>{note}</Text>}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  group: { gap: 8 },
  title: { ...fonts.subtitle, color: colors.quietText, paddingHorizontal: 16 },
  card: { borderRadius: 14, overflow: 'hidden', backgroundColor: colors.card },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.entryLine },
  note: { ...fonts.body, color: colors.quietText, paddingHorizontal: 16 },
}))
