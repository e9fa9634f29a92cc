/*
 * Draws a note as a poster of fixed height, with its words over the cover. The layers are stacked
 * in the order they are written: the night with its letter, the cover, a shade over all of the
 * stage, and then the text with a ground of its own. The text is anchored to the lower edge and
 * grows upwards, and it stays short because the layout has cut the note to 90 characters.
 */
import { StyleSheet, View } from 'react-native'
import { Text } from '@/kit/Text'
import { gradientStyle } from '@/platform/gradient-style'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { QUOTE_SERIF } from '../faces'
import { RatingStars } from '../RatingStars'
import { px } from '../units'
import type { FeedShareLayout } from './feed-share'
import { NoteFooter } from './NoteFooter'

/** A few words of the note on the cover. */
export function PosterCard({ layout: { slots } }: { layout: FeedShareLayout }) {
  const styles = useStyles()
  // The cut may fall just after a space, which would leave "word …"; the replacement further down
  // closes it to "word…".
  const { cover, title, rating, body } = slots
  // Destructuring a string takes a whole code point, so a title that begins with an emoji does not
  // give half of one. An empty title gives undefined, and the night stays without a letter.
  const [letter] = title.text
  return (
    <View style={styles.card} testID="note-card-poster">
      <View style={styles.stage}>
        <View style={[StyleSheet.absoluteFill, styles.night]}>
          <Text style={styles.letter}>{letter}</Text>
        </View>
        {cover.visible && (
          <CardCover uri={cover.text} style={[StyleSheet.absoluteFill, styles.cover]} />
        )}
        <View style={[StyleSheet.absoluteFill, styles.shade]} />
        <View style={styles.content}>
          <View style={styles.ground} />
          {title.visible && (
            <Text style={styles.title} numberOfLines={5}>
              {title.text}
            </Text>
          )}
          {rating.visible && (
            <RatingStars
              rating={rating.text}
              size={px(14)}
              color="#FFFFFF"
              starColor="#F5C56B"
              style={styles.rating}
            />
          )}
          {body.visible && <Text style={styles.body}>{body.text.replace(/ …$/, '…')}</Text>}
          <NoteFooter
            slots={slots}
            rule="rgba(255,255,255,0.22)"
            nicknameColor="rgba(255,255,255,0.62)"
            dateColor="rgba(255,255,255,0.5)"
            style={styles.footer}
          />
        </View>
      </View>
    </View>
  )
}

/**
 * Lengths inside a gradient string need px by hand, unlike the plain numbers beside them. The
 * ground begins 90 above the content, so its stop at 90 lies on the content's top edge; the text
 * begins 26 lower, where the black is already at about 0.49 of its final 0.5. Changing the offset,
 * a stop or paddingTop alone would break this match.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  card: { width: '100%', padding: 10, backgroundColor: '#FFFFFF' },
  stage: { height: 444, borderRadius: 13, overflow: 'hidden' },
  // From the corner at the top to a third of the lower edge.
  night: gradientStyle('linear-gradient(164deg, #1D1D1F, #3A3A3C 88%)'),
  // One that cannot be had leaves the night.
  cover: { backgroundColor: 'transparent' },
  letter: {
    position: 'absolute',
    top: 22,
    left: 18,
    fontFamily: QUOTE_SERIF,
    fontSize: 128,
    lineHeight: 128,
    fontWeight: '700',
    color: 'rgba(255,255,255,0.07)',
  },
  shade: gradientStyle(
    'linear-gradient(rgba(8,9,12,0.02) 30%, rgba(8,9,12,0.5) 58%, rgba(8,9,12,0.88))',
  ),
  // However far up the text goes, it stands on dark ground: covers may be white.
  ground: {
    position: 'absolute',
    top: -90,
    right: 0,
    bottom: 0,
    left: 0,
    ...gradientStyle(
      `linear-gradient(rgba(8,9,12,0), rgba(8,9,12,0.1) ${px(32)}px, rgba(8,9,12,0.4) ${px(90)}px, rgba(8,9,12,0.5) ${px(120)}px)`,
    ),
  },
  content: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: 26,
    paddingHorizontal: 26,
    paddingBottom: 22,
  },
  title: {
    ...fonts.faceBold,
    fontSize: 26,
    lineHeight: 33.8,
    letterSpacing: 0.26,
    color: '#FFFFFF',
  },
  rating: { marginTop: 10 },
  body: {
    ...fonts.face,
    marginTop: 12,
    fontSize: 14,
    lineHeight: 24,
    letterSpacing: 0.21,
    color: 'rgba(255,255,255,0.86)',
  },
  footer: { marginTop: 18, paddingTop: 12 },
}))
