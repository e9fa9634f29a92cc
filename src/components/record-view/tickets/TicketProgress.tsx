/*
 * Shows progress as a line of text when the series is marked infinity, and otherwise as a filled
 * track with a count beside it. Colours come from the ticket's palette, text styles from the
 * shared ink styles.
 */
import { View } from 'react-native'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { ProgressFill } from '../ProgressFill'
import { infinityProgressText } from '../progress'
import { useInkStyles } from './ink-styles'
import type { TicketPalette } from './palettes'
import type { Ticket } from './ticket-list'

interface Props {
  card: Ticket
  palette: TicketPalette
}

/** How far a series has been watched. */
export function TicketProgress({ card: { movie, progress }, palette }: Props) {
  const styles = useStyles()
  const ink = useInkStyles()
  const t = useText()
  // Has to stay below the hooks, which must run in the same order on every render.
  if (!progress) return null
  // Without the default, a missing unit would be printed as "undefined"; step 3 of 12 without one
  // reads "3/12".
  const { step, total, unit = '', infinity } = progress
  if (infinity) {
    return (
      <Text style={[ink.small, { color: palette.accent }]} numberOfLines={1}>
        {infinityProgressText(movie, progress, t)}
      </Text>
    )
  }
  return (
    <View style={styles.line}>
      <View style={[styles.track, { backgroundColor: palette.border }]}>
        <ProgressFill step={step} total={total} />
      </View>
      <Text style={[ink.small, styles.count, { color: palette.subInk }]} numberOfLines={1}>
        {`${step}/${total}${unit}`}
      </Text>
    </View>
  )
}

const useStyles = createStyles(() => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  track: { flex: 1, height: scale(3.5), borderRadius: scale(2), overflow: 'hidden' },
  count: { maxWidth: '75%' },
}))
