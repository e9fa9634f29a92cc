import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { QUOTE_SERIF } from '../faces'
import { RatingStars } from '../RatingStars'
import { px, pxRaw } from '../units'
import type { LongNoteCardProps } from './ArchiveCard'
import { NoteBody } from './NoteBody'
import { NoteFooter } from './NoteFooter'

const INK = '#29261F'
const LINE = 'rgba(41,38,31,0.09)'
const QUIET = '#8F8875'

const BODY_INK = { text: 'rgba(41,38,31,0.94)', quiet: QUIET, line: LINE }

const BODY = {
  short: { fontSize: px(20), lineHeight: px(38), letterSpacing: pxRaw(0.6) },
  medium: { fontSize: px(15), lineHeight: px(29), letterSpacing: pxRaw(0.3) },
  long: { fontSize: pxRaw(13.5), lineHeight: px(25), letterSpacing: pxRaw(0.2) },
}

/** The note first, as a quotation; the work is its source. */
export function QuoteCard({
  layout: { tier, slots },
  richBody,
  withoutPictures,
}: LongNoteCardProps) {
  const styles = useStyles()
  const { title, rating, body } = slots
  return (
    <View style={styles.card} testID="note-card-quote">
      {body.visible && (
        <NoteBody
          text={body.text}
          richBody={richBody}
          withoutPictures={withoutPictures}
          look={BODY[tier]}
          ink={BODY_INK}
        />
      )}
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

const useStyles = createStyles(({ fonts }) => ({
  card: {
    width: '100%',
    paddingTop: px(34),
    paddingHorizontal: px(30),
    paddingBottom: px(24),
    backgroundColor: '#FBFAF6',
    overflow: 'hidden',
  },
  source: { flexDirection: 'row', alignItems: 'baseline', gap: px(12) },
  below: { marginTop: px(22) },
  title: {
    ...fonts.faceBold,
    flex: 1,
    minWidth: 0,
    fontSize: px(15),
    lineHeight: pxRaw(22.5),
    letterSpacing: pxRaw(0.3),
    color: INK,
  },
  rating: { fontFamily: QUOTE_SERIF },
  footer: { marginTop: px(24) },
}))
