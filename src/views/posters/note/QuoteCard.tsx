/*
 * Sets the whole note as a quotation, with the title and stars of the work below it as the source.
 * The layout decides which parts appear and how large the letters are, and NoteBody chooses
 * between the HTML and the plain text.
 */
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { createCardStyles } from '../card-styles'
import { QUOTE_SERIF } from '../faces'
import { RatingStars } from '../RatingStars'
import { px } from '../units'
import type { LongNoteCardProps } from './ArchiveCard'
import { NoteBody } from './NoteBody'
import { NoteFooter } from './NoteFooter'

const INK = '#29261F'
const LINE = 'rgba(41,38,31,0.09)'
const QUIET = '#8F8875'

/**
 * The quiet ink and the line are shared with the footer, so the note and its signature keep the
 * same tones.
 */
const BODY_INK = { text: 'rgba(41,38,31,0.94)', quiet: QUIET, line: LINE }

/** The note first, as a quotation; the work is its source. */
export function QuoteCard({ layout: { tier, slots }, ...note }: LongNoteCardProps) {
  const styles = useStyles()
  const { title, rating, body } = slots
  // The title's element stays even without a title, since its flex keeps the stars at the right
  // edge. The space above the source is added only when a quotation precedes it.
  return (
    <View style={styles.card} testID="note-card-quote">
      {body.visible && <NoteBody {...note} text={body.text} look={styles[tier]} ink={BODY_INK} />}
      {(title.visible || rating.visible) && (
        <View style={[styles.source, body.visible && styles.below]}>
          <Text style={styles.title}>{title.visible && `——《${title.text}》`}</Text>
          {rating.visible && (
            <RatingStars
              rating={rating.text}
              size={px(14)}
              color={INK}
              starColor="#B03A2E"
              valStyle={styles.rating}
            />
          )}
        </View>
      )}
      <NoteFooter
        slots={slots}
        rule={LINE}
        nicknameColor={QUIET}
        dateColor="#A69E8A"
        style={styles.footer}
      />
    </View>
  )
}

/**
 * The keys short, medium and long must match the tiers of the layout, as they are looked up by
 * that name. A note of 60 characters is set at 20, one of 61 at 15 and one of 201 at 13.5.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  card: {
    width: '100%',
    paddingTop: 34,
    paddingHorizontal: 30,
    paddingBottom: 24,
    backgroundColor: '#FBFAF6',
    overflow: 'hidden',
  },
  short: { fontSize: 20, lineHeight: 38, letterSpacing: 0.6 },
  medium: { fontSize: 15, lineHeight: 29, letterSpacing: 0.3 },
  long: { fontSize: 13.5, lineHeight: 25, letterSpacing: 0.2 },
  source: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  below: { marginTop: 22 },
  title: {
    ...fonts.faceBold,
    flex: 1,
    minWidth: 0,
    fontSize: 15,
    lineHeight: 22.5,
    letterSpacing: 0.3,
    color: INK,
  },
  rating: { fontFamily: QUOTE_SERIF },
  footer: { marginTop: 24 },
}))
