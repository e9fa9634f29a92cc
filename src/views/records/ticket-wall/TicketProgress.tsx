/*
 * Turns the progress of a card into a short text and, unless that progress is marked infinite,
 * sets a bar beside it. A card without progress draws nothing.
 */
import { View } from 'react-native'
import { type Translate, useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { ProgressFill } from '@/views/records/ProgressFill'
import { infinityProgressText } from '@/views/records/progress'
import { useInkStyles } from './ink-styles'
import type { TicketPalette } from './palettes'
import type { TicketCard } from './ticket-list'

/** Such as "3/12集". */
export function ticketProgressText({ movie, progress }: TicketCard, t: Translate): string {
  if (!progress) return ''
  if (progress.infinity) return infinityProgressText(movie, progress, t)
  // Without a unit, step 3 of 12 gives "3/12"; the fallback keeps the word "undefined" out of the
  // text.
  return `${progress.step}/${progress.total}${progress.unit ?? ''}`
}

interface Props {
  card: TicketCard
  palette: TicketPalette
}

/** How far a series has been watched. */
export function TicketProgress({ card, palette }: Props) {
  const styles = useStyles()
  const ink = useInkStyles()
  // The hooks run before the early return below, because React needs the same hooks in the same
  // order on every render.
  const text = ticketProgressText(card, useText())
  const { progress } = card
  if (!progress) return null
  if (progress.infinity) {
    return (
      <Text style={[ink.small, { color: palette.accent }]} numberOfLines={1}>
        {text}
      </Text>
    )
  }
  return (
    <View style={styles.line}>
      <View style={[styles.track, { backgroundColor: palette.border }]}>
        <ProgressFill step={progress.step} total={progress.total} />
      </View>
      <Text style={[ink.small, styles.count, { color: palette.subInk }]} numberOfLines={1}>
        {text}
      </Text>
    </View>
  )
}

/**
 * The bar takes the width that the count leaves. Capping the count at 75% keeps about a quarter of
 * the line, less the gap, for the bar, however long the count is.
 */
const useStyles = createStyles(() => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  track: { flex: 1, height: scale(3.5), borderRadius: scale(2), overflow: 'hidden' },
  count: { maxWidth: '75%' },
}))
