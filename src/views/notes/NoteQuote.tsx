/*
 * Sets the blocks of a quote between an opening and a closing mark on a tinted ground.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { createStyles, useTheme } from '@/theme/styles'
import { useNoteLook } from './note-look'

/** A quotation between its marks. */
export function NoteQuote({ children }: { children: ReactNode }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { fontSize } = useNoteLook()
  // The outer margin follows the note's font size and so cannot stand in the fixed styles: at 18
  // it is 6 above and below.
  return (
    <View style={[styles.quote, { marginVertical: fontSize / 3 }]} testID="note-quote">
      <View style={styles.side}>
        <Icon name="format-quote-open" size={20} color={colors.subText} />
      </View>
      <View style={styles.text}>{children}</View>
      <View style={[styles.side, styles.end]}>
        <Icon name="format-quote-close" size={20} color={colors.subText} />
      </View>
    </View>
  )
}

/**
 * A row stretches its columns to full height, so flex-end takes the closing mark down to the last
 * line while the opening one stays at the top.
 */
const useStyles = createStyles(({ colors }) => ({
  quote: { flexDirection: 'row', borderRadius: 6, backgroundColor: colors.card },
  side: { width: 24 },
  text: { flex: 1, paddingVertical: 8 },
  end: { justifyContent: 'flex-end', alignItems: 'flex-end' },
}))
