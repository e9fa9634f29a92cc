import { StyleSheet, View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { CardCover } from '../CardCover'
import { RatingStars } from '../RatingStars'
import { px, pxRaw } from '../units'
import type { FeedShareLayout } from './feed-share'
import { NoteBody } from './NoteBody'
import { NoteFooter } from './NoteFooter'

const INK = '#26221B'
const LINE = 'rgba(38,34,27,0.08)'
const QUIET = '#8C8371'

const BODY_INK = { text: 'rgba(38,34,27,0.92)', quiet: QUIET, line: LINE }

const letterSpacing = pxRaw(0.26)
const BODY = {
  short: { fontSize: px(17), lineHeight: px(29), letterSpacing },
  medium: { fontSize: px(14), lineHeight: px(25), letterSpacing },
  long: { fontSize: px(13), lineHeight: px(23), letterSpacing },
}

export interface LongNoteCardProps {
  layout: FeedShareLayout
  richBody: string
  withoutPictures: boolean
}

/** The work above, the whole note below. */
export function ArchiveCard({
  layout: { tier, slots },
  richBody,
  withoutPictures,
  metaText,
}: LongNoteCardProps & { metaText: string }) {
  const styles = useStyles()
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
          <NoteBody
            text={body.text}
            richBody={richBody}
            withoutPictures={withoutPictures}
            look={BODY[tier]}
            ink={BODY_INK}
          />
        </>
      )}
      <NoteFooter
        slots={slots}
        rule={LINE}
        nicknameColor={QUIET}
        dateColor="#A39A87"
        style={{ marginTop: px(body.visible ? 22 : 26) }}
      />
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  card: {
    width: '100%',
    paddingTop: px(26),
    paddingHorizontal: px(28),
    paddingBottom: px(22),
    backgroundColor: '#FBF9F4',
    overflow: 'hidden',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: px(16) },
  cover: {
    width: px(64),
    height: px(86),
    borderRadius: px(6),
  },
  // Over the picture: around a dark one it would be a pale frame.
  edge: { borderRadius: px(6), borderWidth: px(1), borderColor: LINE },
  work: { flex: 1, justifyContent: 'center' },
  title: {
    ...fonts.faceBold,
    fontSize: px(19),
    lineHeight: pxRaw(26.6),
    letterSpacing: pxRaw(0.19),
    color: INK,
  },
  meta: {
    ...fonts.face,
    marginTop: px(4),
    fontSize: px(11),
    lineHeight: px(15),
    letterSpacing: pxRaw(0.2),
    color: QUIET,
  },
  rating: { marginTop: px(9) },
  divider: { height: px(1), marginVertical: px(20), backgroundColor: LINE },
}))
