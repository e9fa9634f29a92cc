/*
 * Writes the texts of a poster: the line of publisher and date, the labels, and the whole block
 * below an archive cover, which puts the first two together with title, creator, stars and footer.
 * ArchiveTexts decides by the slots' visible flags what is drawn. Where a part is styled both here
 * and by the card, the card's look comes last in the array and wins.
 */
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { createCardStyles } from '../card-styles'
import { FitText } from '../FitText'
import { RatingStars } from '../RatingStars'
import { px } from '../units'
import type { UserItemShareLayout } from './layout'
import { LEAST_TITLE } from './title'

/** The signs around the hyphen keep what stands beside them in one line. */
const JOINED = '$1\u2060-\u2060'

/** Who published the work, and when; a date is not parted at the end of a line. */
export function Meta({ text, style }: { text: string; style: StyleProp<TextStyle> }) {
  // The lookahead does not consume the digit after the hyphen, so that digit can begin the next
  // match: in 2024-1-5 both hyphens are joined. A hyphen without a digit on each side stays as it
  // is.
  return <Text style={style}>{text.replace(/(\d)-(?=\d)/g, JOINED)}</Text>
}

interface LabelsProps {
  /**
   * Each name is also the React key, so none may occur twice; getUserItemShareLayout sees to that
   * with a Set.
   */
  names: readonly string[]
  style: StyleProp<ViewStyle>
  nameStyle: StyleProp<TextStyle>
}

export function Labels({ names, style, nameStyle }: LabelsProps) {
  const styles = useStyles()
  // An empty view would still count as a child of the row in ArchiveTexts and add its gap after
  // the stars.
  if (names.length === 0) return null
  return (
    <View style={[styles.labels, style]}>
      {names.map((name) => (
        <Text key={name} style={nameStyle}>{`# ${name}`}</Text>
      ))}
    </View>
  )
}

type Part = 'title' | 'creator' | 'meta' | 'extras' | 'labels' | 'divider' | 'name' | 'date'

interface ArchiveTextsProps {
  layout: UserItemShareLayout
  colors: { accent: string; muted: string; faint: string }
  /**
   * A Record, so a card has to style every part, if only with an empty style.
   */
  look: Record<Part, TextStyle>
}

/** What stands below the cover of an archive page: the work, and whose record it is since when. */
export function ArchiveTexts({ layout, colors, look }: ArchiveTextsProps) {
  const styles = useStyles()
  const t = useText()
  const { labels, slots } = layout
  // The nickname is drawn without asking its visible flag: even an empty one takes the free width
  // of the line and so keeps the date at the right end. The row of stars and labels, in contrast,
  // is left out when it has neither, or its margin would remain above the divider.
  const { title, creator, meta, rating, nickname, date } = slots
  return (
    <>
      {title.visible && (
        <FitText style={look.title} numberOfLines={2} minimumFontScale={LEAST_TITLE}>
          {title.text}
        </FitText>
      )}
      {creator.visible && (
        <Text style={look.creator} numberOfLines={2}>
          {creator.text}
        </Text>
      )}
      {meta.visible && <Meta text={meta.text} style={look.meta} />}
      {(rating.visible || labels.length > 0) && (
        <View style={[styles.extras, look.extras]}>
          {rating.visible && (
            <RatingStars
              rating={rating.text}
              color={colors.muted}
              starColor={colors.accent}
              size={px(13)}
              valStyle={styles.rating}
            />
          )}
          <Labels
            names={labels}
            style={[styles.fewLabels, look.labels]}
            nameStyle={[styles.label, { color: colors.faint }]}
          />
        </View>
      )}
      <View style={look.divider} />
      <View style={styles.footer}>
        <View style={styles.line}>
          <Text style={[styles.name, look.name]} numberOfLines={1}>
            {nickname.text}
          </Text>
          {date.visible && (
            <Text style={[styles.date, look.date]}>
              {`${t('share_user_item_collected_at')} ${date.text}`}
            </Text>
          )}
        </View>
      </View>
    </>
  )
}

/**
 * In the footer the name's flex of 1 leaves the date its natural width, and baseline alignment
 * sets the two sizes of type on one line. The minimum height of 42 holds that line down at the
 * bottom.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  labels: { flexDirection: 'row', flexWrap: 'wrap' },
  extras: {
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 9,
  },
  rating: { fontSize: 12, lineHeight: 16, fontWeight: '500' },
  fewLabels: { maxWidth: '100%', columnGap: 7 },
  label: { ...fonts.face, fontSize: 9, lineHeight: 14 },
  footer: { alignSelf: 'stretch', minHeight: 42, justifyContent: 'flex-end' },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  name: { flex: 1 },
  date: { fontSize: 10, lineHeight: 15, fontVariant: ['tabular-nums'] },
}))
