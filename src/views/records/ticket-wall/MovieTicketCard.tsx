/*
 * Draws one ticket, from the back to the front: paper, grain, poster, tear line, stub and the half
 * holes at both edges. Holes and notches are not cut out but painted in the colour of the canvas,
 * so they look right only on a plain ground of that colour. The stub shows the title, the credits
 * and then either the progress or a date.
 */
import { Image, StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { useInkStyles } from './ink-styles'
import { getTicketPalette } from './palettes'
import grain from './paper-grain.png'
import { TicketPerforation, TicketTearLine } from './TicketCuts'
import { TicketPoster } from './TicketPoster'
import { TicketProgress, ticketProgressText } from './TicketProgress'
import { COVER_PADDING_HORIZONTAL, type TicketCard } from './ticket-list'

interface Props {
  card: TicketCard
  /**
   * Tear line and perforations are drawn to this length as well, so it has to be the real width of
   * the paper. At 110, for example, each edge gets 12 half holes.
   */
  width: number
  dark: boolean
  /** Of what the ticket hangs on. */
  canvasColor: string
  onPress: (card: TicketCard) => void
  onLongPress: (card: TicketCard) => void
}

/** A film, series or show as the ticket that was torn at the door. */
export function MovieTicketCard({ card, width, dark, canvasColor, onPress, onLongPress }: Props) {
  const styles = useStyles()
  const ink = useInkStyles()
  const t = useText()
  // The grain is toned down by the palette's isDarkPaper and not by the dark prop.
  const palette = getTicketPalette(card.paletteIndex, dark)
  const { title, credits, etime, stime, rating, progress } = card
  // The end date goes before the start date, and in the stub it gets the accent colour. With
  // progress on the card the date is not printed there, but the accessibility label still reads it
  // out in full.
  const date = etime ?? stime
  // Shared by both perforations, which come last in the ticket so that they lie over paper and
  // grain.
  const cuts = { canvasColor, rimColor: palette.border }
  return (
    <Press
      style={[styles.paper, { width, backgroundColor: palette.paper }]}
      pressedOpacity={0.82}
      onPress={() => onPress(card)}
      onLongPress={() => onLongPress(card)}
      accessibilityLabel={[title, credits, date?.full, rating, ticketProgressText(card, t)]
        .filter(Boolean)
        .join(' ')}
      testID={`movie-ticket-${card.movie.id}`}
    >
      <Image
        source={grain}
        resizeMode="repeat"
        style={[styles.grain, palette.isDarkPaper && styles.darkGrain]}
      />
      <View style={styles.poster}>
        <TicketPoster card={card} palette={palette} />
      </View>
      <TicketTearLine width={width} dotColor={palette.border} canvasColor={canvasColor} />
      <View style={styles.stub}>
        <View style={styles.words}>
          {title !== '' && (
            <Text style={[ink.title, { color: palette.ink }]} numberOfLines={2}>
              {title}
            </Text>
          )}
          {credits !== '' && (
            <Text style={[ink.small, { color: palette.subInk }]} numberOfLines={1}>
              {credits}
            </Text>
          )}
        </View>
        {progress ? (
          <TicketProgress card={card} palette={palette} />
        ) : (
          date && (
            <Text
              style={[ink.small, styles.date, { color: etime ? palette.accent : palette.subInk }]}
              numberOfLines={1}
            >
              {date.compact}
            </Text>
          )
        )}
      </View>
      <TicketPerforation {...cuts} length={width} edge="top" />
      <TicketPerforation {...cuts} length={width} edge="bottom" />
    </Press>
  )
}

/**
 * The paper does not clip what it holds, since holes and notches reach beyond its edges.
 */
const useStyles = createStyles(({ dark }) => ({
  paper: {
    boxShadow: dark ? '0 1px 2px rgba(0, 0, 0, 0.6)' : '0 1px 2.5px rgba(60, 42, 24, 0.22)',
  },
  grain: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
  darkGrain: { opacity: 0.5 },
  poster: {
    paddingTop: scale(6),
    paddingBottom: scale(2),
    paddingHorizontal: scale(COVER_PADDING_HORIZONTAL),
  },
  stub: {
    gap: 6,
    paddingTop: scale(2),
    paddingBottom: scale(7),
    paddingHorizontal: scale(5.5),
  },
  words: { gap: 2 },
  date: { textAlign: 'right' },
}))
