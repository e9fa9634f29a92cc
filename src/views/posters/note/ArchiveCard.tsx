/*
 * Draws a note as a card: the work with cover, title, meta line and rating at the top, then a
 * divider and the body, then the footer. The layout has already decided which slots are visible
 * and which tier the text belongs to; the card only follows it. What it doesn't use itself,
 * richBody and withoutPictures, goes on to NoteBody untouched.
 */
import { StyleSheet, View } from 'react-native'
import { Text } from '@/kit/Text'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { RatingStars } from '../RatingStars'
import { px } from '../units'
import type { FeedShareLayout } from './feed-share'
import { NoteBody } from './NoteBody'
import { NoteFooter } from './NoteFooter'

const INK = '#26221B'
/**
 * One faint line for the edge of the cover, the divider, the footer's rule and the lines within
 * the body.
 */
const LINE = 'rgba(38,34,27,0.08)'
const QUIET = '#8C8371'

/**
 * The colours that NoteBody is given, as it takes only its type sizes from the style sheet.
 */
const BODY_INK = { text: 'rgba(38,34,27,0.92)', quiet: QUIET, line: LINE }

export interface LongNoteCardProps {
  layout: FeedShareLayout
  richBody: string
  withoutPictures: boolean
}

/** The work above, the whole note below. */
export function ArchiveCard({
  layout: { tier, slots },
  metaText,
  ...note
}: LongNoteCardProps & { metaText: string }) {
  const styles = useStyles()
  // The text of the cover slot is the address of the picture.
  const { cover, title, rating, body } = slots
  return (
    <View style={styles.card} testID="note-card-archive">
      <View style={styles.head}>
        {cover.visible && (
          <View>
            <CardCover uri={cover.text} style={styles.cover} />
            <View style={[StyleSheet.absoluteFill, styles.edge]} />
          </View>
        )}
        <View style={styles.work}>
          {title.visible && <Text style={styles.title}>{title.text}</Text>}
          {metaText !== '' && (
            <Text style={styles.meta} numberOfLines={1}>
              {metaText}
            </Text>
          )}
          {rating.visible && (
            <RatingStars
              rating={rating.text}
              size={px(14)}
              color={INK}
              starColor="#E8A33D"
              style={styles.rating}
            />
          )}
        </View>
      </View>
      {body.visible && (
        <>
          <View style={styles.divider} />
          <NoteBody {...note} text={body.text} look={styles[tier]} ink={BODY_INK} />
        </>
      )}
      <NoteFooter
        slots={slots}
        rule={LINE}
        nicknameColor={QUIET}
        dateColor="#A39A87"
        style={[styles.footer, !body.visible && styles.lowFooter]}
      />
    </View>
  )
}

/**
 * The keys short, medium and long are looked up by the tier of the layout, so they must match its
 * values; the type shrinks from 17 to 14 to 13 as the tier goes up. Without a body the divider
 * goes too, and lowFooter then widens the gap above the footer from 22 to 26.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  card: {
    width: '100%',
    paddingTop: 26,
    paddingHorizontal: 28,
    paddingBottom: 22,
    backgroundColor: '#FBF9F4',
    overflow: 'hidden',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  cover: { width: 64, height: 86, borderRadius: 6 },
  // Over the picture: around a dark one it would be a pale frame.
  edge: { borderRadius: 6, borderWidth: 1, borderColor: LINE },
  work: { flex: 1, justifyContent: 'center' },
  title: { ...fonts.faceBold, fontSize: 19, lineHeight: 26.6, letterSpacing: 0.19, color: INK },
  meta: {
    ...fonts.face,
    marginTop: 4,
    fontSize: 11,
    lineHeight: 15,
    letterSpacing: 0.2,
    color: QUIET,
  },
  rating: { marginTop: 9 },
  short: { fontSize: 17, lineHeight: 29, letterSpacing: 0.26 },
  medium: { fontSize: 14, lineHeight: 25, letterSpacing: 0.26 },
  long: { fontSize: 13, lineHeight: 23, letterSpacing: 0.26 },
  divider: { height: 1, marginVertical: 20, backgroundColor: LINE },
  footer: { marginTop: 22 },
  lowFooter: { marginTop: 26 },
}))
