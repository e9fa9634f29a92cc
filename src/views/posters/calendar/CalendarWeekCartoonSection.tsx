/*
 * Draws a week's records as tinted rows with small drawings strewn over the page. A row's index
 * decides its looks: it picks the tint and accent in turns and, for some of the first rows, a
 * drawing. What the row says comes from contentOf, and its style sheet is passed on to ProgressBar
 * and ChannelBadge, which are shared parts without this card's looks. As on the month's card, the
 * records go through useGrowing first, and Paper sets the light theme for all of it.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { Brand } from '../Brand'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { FitText } from '../FitText'
import { KAITI } from '../faces'
import { Paper } from '../Paper'
import { Rule } from '../Rule'
import { Stars } from '../Stars'
import { px } from '../units'
import { useGrowing } from '../useGrowing'
import { useSignature } from '../useSignature'
import { ChannelBadge } from './ChannelBadge'
import { activityText, contentOf, keyOf, weekText } from './content'
import { DashedLine } from './DashedLine'
import { ProgressBar } from './ProgressBar'
import type { CalendarShareItem, CalendarShareRecord } from './share-items'

/**
 * ROWS, TAGS and DOODLES read these while the module loads, so they have to stay below. None
 * follows the theme.
 */
const COLORS = {
  paper: '#F7F0E2',
  ink: '#3A352E',
  coral: '#D9785C',
  yellow: '#D7A82A',
  blue: '#6499B6',
  green: '#78966B',
  rule: '#AAA18F',
  track: '#E2DAC9',
}

/** Rows take them in turns. */
const ROWS = [
  { tint: '#FFF9EC', accent: COLORS.coral },
  { tint: '#F4F8F3', accent: COLORS.blue },
  { tint: '#FFF6EE', accent: COLORS.yellow },
  { tint: '#F3F7F6', accent: COLORS.green },
]

/**
 * Taken in turns by a tag's place within its record: the fourth tag has place 3, and 3 % 3 = 0
 * makes it green again. Each record starts anew with green.
 */
const TAGS = [COLORS.green, COLORS.blue, COLORS.coral]

/**
 * Stands in for a missing cover and for a channel without an icon, and closes the footer.
 */
const BOOK = 'book-open-page-variant-outline'

/** The week as a page of a scrapbook. */
export function CalendarWeekCartoonSection({ item }: { item: CalendarShareItem }) {
  const styles = useStyles()
  const t = useText()
  // May be shorter than item.records, against which isLast is reckoned: the final row of a list
  // still growing keeps its lower line, and the last record alone goes without.
  const records = useGrowing(item.records)
  const signature = useSignature()
  // The three icons of the header are placed absolutely, so they take no room in its row and the
  // title does not move for them. The Rule at the list's top comes after the rows because later
  // siblings are painted over earlier ones: put first, it would vanish under the first row's tint.
  // The footer has a dot for each entry of ROWS, keyed by its accent, so no two entries may share
  // one.
  return (
    <Paper>
      <View style={styles.card}>
        <View style={styles.header}>
          <View style={styles.heading}>
            <FitText numberOfLines={2} minimumFontScale={0.7} style={styles.title}>
              {item.titleText || t('share_calendar_week_title')}
            </FitText>
            <DashedLine color={COLORS.coral} thickness={px(2)} style={styles.underline} />
            <FitText numberOfLines={1} minimumFontScale={0.7} style={styles.days}>
              {weekText(item, t)}
            </FitText>
          </View>
          <Brand style={styles.brand} nameStyle={styles.name} latinStyle={styles.latinName}>
            <View style={styles.brandLine} />
          </Brand>
          <Icon name="star-outline" size={px(29)} color={COLORS.coral} style={styles.leftStar} />
          <Icon name="star-outline" size={px(24)} color={COLORS.yellow} style={styles.rightStar} />
          <Icon
            name="bookmark-outline"
            size={px(34)}
            color={COLORS.green}
            style={styles.headerBookmark}
          />
        </View>
        <View>
          {records.map((record, index) => (
            <CartoonRecord
              key={keyOf(record)}
              record={record}
              index={index}
              isLast={index === item.records.length - 1}
            />
          ))}
          <Rule edge="top" color={COLORS.rule} />
        </View>
        <View style={styles.footer}>
          <View style={styles.dots}>
            {ROWS.map(({ accent }) => (
              <View key={accent} style={[styles.dot, { backgroundColor: accent }]} />
            ))}
          </View>
          <Text numberOfLines={1} style={styles.signature}>
            {signature}
          </Text>
          <Icon name={BOOK} size={px(25)} color={COLORS.blue} />
        </View>
      </View>
    </Paper>
  )
}

interface Doodle {
  name: IconName
  size: number
  color: string
  /**
   * Also the name of the style that positions the drawing: CartoonRecord looks it up as
   * styles[doodle.place], so a new place needs a style of the same name.
   */
  place: 'ticket' | 'star' | 'bookmark'
}

/** By the places of their rows. */
const DOODLES: Readonly<Record<number, Doodle>> = {
  0: { name: 'ticket-confirmation-outline', size: px(31), color: COLORS.coral, place: 'ticket' },
  2: { name: 'star-outline', size: px(29), color: COLORS.blue, place: 'star' },
  3: { name: 'bookmark-outline', size: px(30), color: COLORS.green, place: 'bookmark' },
}

interface RecordProps {
  record: CalendarShareRecord
  /**
   * The row's position in the week, from 0. Colours and drawing hang on it, so a record that moves
   * to another position changes its looks.
   */
  index: number
  isLast: boolean
}

/**
 * One row: the cover or a dashed box of the same size, then the details beside it. The box keeps
 * the texts of all rows starting at the same distance from the left.
 */
function CartoonRecord({ record, index, isLast }: RecordProps) {
  const styles = useStyles()
  const t = useText()
  // Starts over after the fourth row: index 5 gives 5 % 4 = 1, the second entry, with the blue
  // accent.
  const { tint, accent } = ROWS[index % ROWS.length]
  // Undefined for index 1 and from index 4 on, as the drawings do not repeat like the tints; the
  // check before the Icon is needed for those rows.
  const doodle = DOODLES[index]
  // No limit on channels is passed here, unlike on the month's card: the badges wrap onto further
  // lines.
  const { cover, rating, progress, channels, tags } = contentOf(record, styles.cover.width)
  // The drawing stands before cover and details, so that a long title is painted over it and not
  // hidden by it. A rating of 0 still shows, as five empty stars with the figure 0, since only
  // null leaves it out. A channel without an icon gets the book at 14 units instead of 13. The
  // title may shrink to 0.76 of its 24 units, about 18.2, before it is cut.
  return (
    <View style={[styles.record, { backgroundColor: tint }]}>
      <Rule edge="left" color={accent} size={px(4)} />
      {doodle && (
        <Icon
          name={doodle.name}
          size={doodle.size}
          color={doodle.color}
          style={[styles.doodle, styles[doodle.place]]}
        />
      )}
      {cover ? (
        <CardCover uri={cover} style={styles.cover} />
      ) : (
        <View style={[styles.cover, styles.noCover, { borderColor: accent }]}>
          <Icon name={BOOK} size={px(42)} color={accent} />
        </View>
      )}
      <View style={styles.details}>
        <View style={styles.activity}>
          <Text style={[styles.activityText, { color: accent }]}>{activityText(record, t)}</Text>
          <DashedLine color={accent} thickness={px(1)} style={styles.activityLine} />
        </View>
        <FitText numberOfLines={2} minimumFontScale={0.76} style={styles.recordTitle}>
          {record.title}
        </FitText>
        {rating !== null && (
          <View style={styles.rating}>
            <Stars rating={rating} size={px(14)} gap={px(1)} color={COLORS.yellow} />
            <Text style={styles.ratingValue}>{rating}</Text>
          </View>
        )}
        {progress && <ProgressBar progress={progress} color={accent} look={styles} />}
        {channels.length + tags.length > 0 && (
          <View style={styles.badges}>
            {channels.map((channel) => (
              <ChannelBadge
                key={channel.value}
                channel={channel}
                size={px(16)}
                borderRadius={px(4)}
                look={styles}
              >
                <Icon
                  name={channel.icon ?? BOOK}
                  size={px(channel.icon ? 13 : 14)}
                  color={COLORS.green}
                />
              </ChannelBadge>
            ))}
            {tags.map((tag, place) => (
              <LabelBadge key={place} tag={tag} color={TAGS[place % TAGS.length]} />
            ))}
          </View>
        )}
      </View>
      {!isLast && <Rule color={COLORS.rule} />}
    </View>
  )
}

/**
 * A tag in a dashed frame. One colour serves frame and letters, and the caller picks it, because
 * only the caller knows the tag's place among the others.
 */
function LabelBadge({ tag, color }: { tag: string; color: string }) {
  const styles = useStyles()
  // The frame is at most as wide as the row of badges, so a longer tag is cut within its single
  // line and does not run out of the card.
  return (
    <View style={[styles.tag, { borderColor: color }]}>
      <Text numberOfLines={1} style={[styles.tagText, { color }]}>
        {tag}
      </Text>
    </View>
  )
}

/**
 * The progress, progressText, track, bar, channel and channelName entries are not named in the
 * markup above: they travel inside the sheet given as look, so renaming one here can take its
 * effect away without a trace. A record's minHeight is the cover's height and both paddings, 118 +
 * 2 * 14 = 146, and has to change along with them. The activity box is aligned to the start so
 * that it is only as wide as its text, which is what the line placed in it goes by. Overflow is
 * hidden in a record, so a drawing that is moved past the edge gets clipped.
 */
const useStyles = createCardStyles(() => ({
  card: {
    overflow: 'hidden',
    paddingTop: 30,
    paddingHorizontal: 20,
    paddingBottom: 14,
    backgroundColor: COLORS.paper,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 14,
    minHeight: 130,
    paddingHorizontal: 18,
    paddingTop: 13,
    paddingBottom: 18,
  },
  heading: { flex: 1, marginTop: 8 },
  title: { fontFamily: KAITI, fontSize: 44, lineHeight: 52, letterSpacing: 1.2, color: COLORS.ink },
  underline: { width: '76%', marginTop: 1 },
  days: {
    // Up to the star.
    maxWidth: 203,
    marginTop: 14,
    fontFamily: KAITI,
    fontSize: 14,
    lineHeight: 20,
    fontVariant: ['tabular-nums'],
    color: COLORS.ink,
  },
  brand: { marginTop: 22 },
  name: { fontFamily: KAITI, fontSize: 18, lineHeight: 24, color: COLORS.ink },
  latinName: {
    fontSize: 8,
    lineHeight: 12,
    fontWeight: 'bold',
    letterSpacing: 2,
    color: COLORS.ink,
  },
  brandLine: { width: 39, height: 2, marginTop: 5, borderRadius: 1, backgroundColor: COLORS.green },
  leftStar: { position: 'absolute', top: 0, left: 0, transform: [{ rotate: '-14deg' }] },
  rightStar: { position: 'absolute', right: 82, bottom: 18, transform: [{ rotate: '14deg' }] },
  headerBookmark: { position: 'absolute', top: -16, right: -8, transform: [{ rotate: '-12deg' }] },
  record: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 19,
    minHeight: 118 + 2 * 14,
    overflow: 'hidden',
    paddingHorizontal: 18,
    paddingVertical: 14,
  },
  doodle: { position: 'absolute' },
  ticket: { top: 7, right: 8, transform: [{ rotate: '12deg' }] },
  star: { top: 15, right: 9, transform: [{ rotate: '-11deg' }] },
  bookmark: { top: 4, right: 9, transform: [{ rotate: '7deg' }] },
  cover: { width: 91, height: 118, borderRadius: 11 },
  noCover: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.2,
    borderStyle: 'dashed',
  },
  details: { flex: 1, paddingRight: 2 },
  activity: { alignSelf: 'flex-start', marginBottom: 5, paddingBottom: 1 },
  // Beside the text it would have a width of its own.
  activityLine: { position: 'absolute', bottom: 0, left: 0 },
  activityText: { fontFamily: KAITI, fontSize: 14, lineHeight: 18, fontVariant: ['tabular-nums'] },
  recordTitle: {
    maxWidth: '94%',
    fontSize: 24,
    lineHeight: 31,
    letterSpacing: 0.25,
    color: COLORS.ink,
  },
  rating: { flexDirection: 'row', alignItems: 'center', gap: 9, marginTop: 7 },
  ratingValue: { fontFamily: KAITI, fontSize: 15, lineHeight: 20, color: COLORS.coral },
  progress: { gap: 5 },
  progressText: { fontFamily: KAITI, fontSize: 13, lineHeight: 18, color: COLORS.ink },
  track: { width: '96%', height: 7, borderRadius: 4, backgroundColor: COLORS.track },
  bar: { borderRadius: 4 },
  badges: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 7, marginTop: 8 },
  channel: { maxWidth: 108, gap: 5 },
  channelName: { lineHeight: 16, color: COLORS.ink },
  tag: {
    maxWidth: '100%',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: 5,
  },
  tagText: { fontSize: 11, lineHeight: 15 },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 40,
    paddingTop: 8,
  },
  dots: { flexDirection: 'row', gap: 4 },
  dot: { width: 4, height: 4, borderRadius: 2 },
  signature: { flexShrink: 1, fontFamily: KAITI, fontSize: 12, lineHeight: 18, color: COLORS.ink },
}))
