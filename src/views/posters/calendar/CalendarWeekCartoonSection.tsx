import { StyleSheet, View, type ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { Brand } from '../Brand'
import { CardCover } from '../CardCover'
import { FitText } from '../FitText'
import { KAITI } from '../faces'
import { Paper } from '../Paper'
import { Rule } from '../Rule'
import { Stars } from '../Stars'
import { px, pxRaw } from '../units'
import { useGrowing } from '../useGrowing'
import { useSignature } from '../useSignature'
import { ChannelBadge } from './ChannelBadge'
import { activityText, contentOf, keyOf, weekText } from './content'
import { DashedLine } from './DashedLine'
import { ProgressBar } from './ProgressBar'
import type { CalendarShareItem, CalendarShareRecord } from './share-items'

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

const TAGS = [COLORS.green, COLORS.blue, COLORS.coral]

const BOOK = 'book-open-page-variant-outline'

/** The week as a page of a scrapbook. */
export function CalendarWeekCartoonSection({ item }: { item: CalendarShareItem }) {
  const t = useText()
  const records = useGrowing(item.records)
  const signature = useSignature()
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
  style: ViewStyle
}

/** By the places of their rows. */
const DOODLES: Readonly<Record<number, Doodle>> = {
  0: {
    name: 'ticket-confirmation-outline',
    size: px(31),
    color: COLORS.coral,
    style: { top: px(7), right: px(8), transform: [{ rotate: '12deg' }] },
  },
  2: {
    name: 'star-outline',
    size: px(29),
    color: COLORS.blue,
    style: { top: px(15), right: px(9), transform: [{ rotate: '-11deg' }] },
  },
  3: {
    name: 'bookmark-outline',
    size: px(30),
    color: COLORS.green,
    style: { top: px(4), right: px(9), transform: [{ rotate: '7deg' }] },
  },
}

interface RecordProps {
  record: CalendarShareRecord
  index: number
  isLast: boolean
}

function CartoonRecord({ record, index, isLast }: RecordProps) {
  const t = useText()
  const { tint, accent } = ROWS[index % ROWS.length]
  const doodle = DOODLES[index]
  const { cover, rating, progress, channels, tags } = contentOf(record, styles.cover.width)
  return (
    <View style={[styles.record, { backgroundColor: tint }]}>
      <Rule edge="left" color={accent} size={px(4)} />
      {doodle && (
        <Icon
          name={doodle.name}
          size={doodle.size}
          color={doodle.color}
          style={[styles.doodle, doodle.style]}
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

const LabelBadge = ({ tag, color }: { tag: string; color: string }) => (
  <View style={[styles.tag, { borderColor: color }]}>
    <Text numberOfLines={1} style={[styles.tagText, { color }]}>
      {tag}
    </Text>
  </View>
)

const styles = StyleSheet.create({
  card: {
    overflow: 'hidden',
    paddingTop: px(30),
    paddingHorizontal: px(20),
    paddingBottom: px(14),
    backgroundColor: COLORS.paper,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: px(14),
    minHeight: px(130),
    paddingHorizontal: px(18),
    paddingTop: px(13),
    paddingBottom: px(18),
  },
  heading: { flex: 1, marginTop: px(8) },
  title: {
    fontFamily: KAITI,
    fontSize: px(44),
    lineHeight: px(52),
    letterSpacing: pxRaw(1.2),
    color: COLORS.ink,
  },
  underline: { width: '76%', marginTop: px(1) },
  days: {
    // Up to the star.
    maxWidth: px(203),
    marginTop: px(14),
    fontFamily: KAITI,
    fontSize: px(14),
    lineHeight: px(20),
    fontVariant: ['tabular-nums'],
    color: COLORS.ink,
  },
  brand: { marginTop: px(22) },
  name: { fontFamily: KAITI, fontSize: px(18), lineHeight: px(24), color: COLORS.ink },
  latinName: {
    fontSize: px(8),
    lineHeight: px(12),
    fontWeight: 'bold',
    letterSpacing: pxRaw(2),
    color: COLORS.ink,
  },
  brandLine: {
    width: px(39),
    height: px(2),
    marginTop: px(5),
    borderRadius: px(1),
    backgroundColor: COLORS.green,
  },
  leftStar: { position: 'absolute', top: 0, left: 0, transform: [{ rotate: '-14deg' }] },
  rightStar: {
    position: 'absolute',
    right: px(82),
    bottom: px(18),
    transform: [{ rotate: '14deg' }],
  },
  headerBookmark: {
    position: 'absolute',
    top: px(-16),
    right: px(-8),
    transform: [{ rotate: '-12deg' }],
  },
  record: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: px(19),
    minHeight: px(118 + 2 * 14),
    overflow: 'hidden',
    paddingHorizontal: px(18),
    paddingVertical: px(14),
  },
  doodle: { position: 'absolute' },
  cover: { width: px(91), height: px(118), borderRadius: px(11) },
  noCover: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: px(1.2),
    borderStyle: 'dashed',
  },
  details: { flex: 1, paddingRight: px(2) },
  activity: { alignSelf: 'flex-start', marginBottom: px(5), paddingBottom: px(1) },
  // Beside the text it would have a width of its own.
  activityLine: { position: 'absolute', bottom: 0, left: 0 },
  activityText: {
    fontFamily: KAITI,
    fontSize: px(14),
    lineHeight: px(18),
    fontVariant: ['tabular-nums'],
  },
  recordTitle: {
    maxWidth: '94%',
    fontSize: px(24),
    lineHeight: px(31),
    letterSpacing: pxRaw(0.25),
    color: COLORS.ink,
  },
  rating: { flexDirection: 'row', alignItems: 'center', gap: px(9), marginTop: px(7) },
  ratingValue: { fontFamily: KAITI, fontSize: px(15), lineHeight: px(20), color: COLORS.coral },
  progress: { gap: px(5) },
  progressText: {
    fontFamily: KAITI,
    fontSize: px(13),
    lineHeight: px(18),
    color: COLORS.ink,
  },
  track: {
    width: '96%',
    height: px(7),
    borderRadius: px(4),
    backgroundColor: COLORS.track,
  },
  bar: { borderRadius: px(4) },
  badges: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: px(7),
    marginTop: px(8),
  },
  channel: { maxWidth: px(108), gap: px(5) },
  channelName: { lineHeight: px(16), color: COLORS.ink },
  tag: {
    maxWidth: '100%',
    paddingHorizontal: px(8),
    paddingVertical: px(3),
    borderWidth: px(1),
    borderStyle: 'dashed',
    borderRadius: px(5),
  },
  tagText: { fontSize: px(11), lineHeight: px(15) },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: px(10),
    minHeight: px(40),
    paddingTop: px(8),
  },
  dots: { flexDirection: 'row', gap: px(4) },
  dot: { width: px(4), height: px(4), borderRadius: px(2) },
  signature: {
    flexShrink: 1,
    fontFamily: KAITI,
    fontSize: px(12),
    lineHeight: px(18),
    color: COLORS.ink,
  },
})
