/*
 * Draws a month's records as rows along one vertical line, with the day to its left and the cover
 * and details to its right. The records pass through useGrowing before they become rows, and each
 * row asks contentOf for what it can show, so that a missing cover, rating, progress or label
 * takes no room. Paper puts the whole card in the light theme, which goes with the fixed colours.
 */
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { roundLabel } from '@/i18n/phrases'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { Brand } from '../Brand'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { QUOTE_SERIF } from '../faces'
import { Paper } from '../Paper'
import { Rule } from '../Rule'
import { Stars } from '../Stars'
import { px } from '../units'
import { useGrowing } from '../useGrowing'
import { useSignature } from '../useSignature'
import { contentOf, daysText, dayText, keyOf } from './content'
import type { CalendarShareItem, CalendarShareRecord } from './share-items'

/**
 * Fixed values that do not follow the theme, as the card's ground stays pale in a dark app too.
 */
const COLORS = {
  paper: '#F6F2EA',
  ink: '#272B2E',
  muted: '#6B6D6D',
  accent: '#174F86',
  rule: '#D0CBC0',
}

/** The month as a catalogue along a line of time. */
export function CalendarMonthEditorialSection({ item }: { item: CalendarShareItem }) {
  const styles = useStyles()
  const t = useText()
  // The rows come from this list, but isLast is reckoned against item.records. While this list is
  // the shorter one, its final row still draws the line beneath it, as more rows are to follow.
  const records = useGrowing(item.records)
  const signature = useSignature()
  // The part between the first two dashes, as a number: '2024-03-01' gives '03' and then 3,
  // without the zero. It is needed only when titleText is empty, since a text there replaces the
  // translated title.
  const month = Number(item.startDate.split('-')[1])
  return (
    <Paper>
      <View style={styles.card}>
        <View style={styles.header}>
          <View style={styles.heading}>
            <Text style={styles.title}>
              {item.titleText || t('share_calendar_month_title', { month })}
            </Text>
            <View style={styles.titleBar} />
            <Text style={styles.days}>{daysText(item)}</Text>
          </View>
          <Brand style={styles.brand} nameStyle={styles.name} latinStyle={styles.latinName} />
        </View>
        <View style={styles.list}>
          {records.map((record, index) => (
            <CalendarMonthEditorialRecord
              key={keyOf(record)}
              record={record}
              isLast={index === item.records.length - 1}
            />
          ))}
        </View>
        <View style={styles.footer}>
          <View style={styles.footerRule} />
          <View style={styles.footerDot} />
          <Text numberOfLines={1} style={styles.signature}>
            {signature}
          </Text>
          <View style={styles.footerDot} />
          <View style={styles.footerRule} />
        </View>
      </View>
    </Paper>
  )
}

/** A share of a hundred needs no total. */
const TOTAL = / \/ 100(?=%$)/

/**
 * Handed to contentOf for each row; the week's card sets no such number. Two channels at their
 * widest take 84 + 7 + 84 = 175 units, the gap included.
 */
const MOST_CHANNELS = 2

/** Its middle stands on the line of time. */
const DOT_LEFT = (px(0.5) - px(5)) / 2

interface RecordProps {
  record: CalendarShareRecord
  /**
   * Leaves out the line beneath the row. The upright line is drawn all the same, so it runs down
   * to the end of the list.
   */
  isLast: boolean
}

function CalendarMonthEditorialRecord({ record, isLast }: RecordProps) {
  const styles = useStyles()
  const t = useText()
  // The cover's width comes from the style, so the two cannot drift apart. Of the progress text,
  // TOTAL removes only a closing total of a hundred: '40 / 100%' becomes '40%', while '3 / 12'
  // stays as it is.
  const { cover, rating, progress, channels, tags } = contentOf(
    record,
    styles.cover.width,
    MOST_CHANNELS,
  )
  // From 0 for Sunday to 6 for Saturday, in the device's time zone; each of the seven needs its
  // chase_weekday_ text.
  const weekday = new Date(record.shareTimestamp).getDay()
  // A rating of 0 is not null and draws five empty stars. Channels are keyed by value, which must
  // therefore differ within a record; tags are keyed by place, so two may read the same.
  return (
    <View style={styles.record}>
      <View style={styles.when}>
        <Text style={styles.day}>{dayText(record)}</Text>
        <Text style={styles.weekday}>{t(builtKey(`chase_weekday_${weekday}`))}</Text>
        {record.shareRoundCount > 1 && (
          <Text style={styles.round}>{roundLabel(record.shareRoundNumber, t)}</Text>
        )}
      </View>
      <View style={styles.main}>
        {cover !== '' && <CardCover uri={cover} style={styles.cover} />}
        <View style={styles.details}>
          <Text numberOfLines={2} style={styles.recordTitle}>
            {record.title}
          </Text>
          {rating !== null && (
            <View style={styles.rating}>
              <Stars rating={rating} size={px(13)} gap={px(2)} color={COLORS.accent} />
            </View>
          )}
          {progress && <Text style={styles.progress}>{progress.text.replace(TOTAL, '')}</Text>}
          {channels.length + tags.length > 0 && (
            <View style={styles.meta}>
              {channels.length > 0 && (
                <View style={styles.group}>
                  {channels.map(({ value, label }) => (
                    <View key={value} style={styles.channel}>
                      <Text numberOfLines={1} style={styles.channelName}>
                        {label}
                      </Text>
                    </View>
                  ))}
                </View>
              )}
              {tags.length > 0 && (
                <View style={styles.group}>
                  {tags.map((tag, place) => (
                    <Text key={place} numberOfLines={1} style={styles.tag}>
                      {tag}
                    </Text>
                  ))}
                </View>
              )}
            </View>
          )}
        </View>
        <Rule edge="left" color={COLORS.rule} />
        {!isLast && <Rule color={COLORS.rule} />}
        <View style={[styles.dot, { left: DOT_LEFT }]} />
      </View>
    </View>
  )
}

/**
 * The column of days has a fixed width and does not shrink, so the upright line starts at 27 + 58
 * = 85 units in each row. It is made of one piece per row, and a margin between records would
 * break it. The dot's width is repeated in DOT_LEFT: change both together. The cover names width
 * and height, which spares CardCover from measuring its box first. With a cover a row is at least
 * 92 + 2 * 10 = 112 high, so minHeight matters only to rows without one.
 */
const useStyles = createCardStyles(() => ({
  card: {
    overflow: 'hidden',
    paddingTop: 28,
    paddingHorizontal: 27,
    paddingBottom: 14,
    backgroundColor: COLORS.paper,
  },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  heading: { flex: 1 },
  title: {
    fontFamily: QUOTE_SERIF,
    fontSize: 39,
    lineHeight: 48,
    letterSpacing: 1.5,
    color: COLORS.ink,
  },
  titleBar: {
    width: 23,
    height: 2,
    marginTop: 4,
    marginBottom: 10,
    backgroundColor: COLORS.accent,
  },
  days: {
    fontFamily: PLATFORM_FAMILY,
    fontSize: 12,
    lineHeight: 18,
    letterSpacing: 0.5,
    fontVariant: ['tabular-nums'],
    color: COLORS.ink,
  },
  brand: { marginTop: 8 },
  name: { fontFamily: QUOTE_SERIF, fontSize: 17, lineHeight: 22, color: COLORS.ink },
  latinName: { lineHeight: 11, fontWeight: 'bold', letterSpacing: 2.4, color: COLORS.accent },
  list: { marginTop: 17 },
  record: { flexDirection: 'row' },
  when: { width: 58, flexShrink: 0, paddingTop: 12, paddingRight: 11 },
  day: {
    fontFamily: QUOTE_SERIF,
    fontSize: 16,
    lineHeight: 21,
    fontVariant: ['tabular-nums'],
    color: COLORS.accent,
  },
  weekday: {
    fontFamily: PLATFORM_FAMILY,
    marginTop: 3,
    fontSize: 12,
    lineHeight: 16,
    color: COLORS.muted,
  },
  round: {
    marginTop: 5,
    fontFamily: QUOTE_SERIF,
    fontSize: 12,
    lineHeight: 16,
    color: COLORS.accent,
  },
  main: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: 88,
    paddingVertical: 10,
    paddingLeft: 12,
  },
  dot: {
    position: 'absolute',
    top: 18,
    width: 5,
    height: 5,
    borderRadius: 3,
    backgroundColor: COLORS.accent,
  },
  cover: { width: 65, height: 92, borderRadius: 2 },
  details: { flex: 1 },
  recordTitle: { fontSize: 18, lineHeight: 24, letterSpacing: 0.2, color: COLORS.ink },
  rating: { marginTop: 6 },
  progress: {
    fontFamily: PLATFORM_FAMILY,
    marginTop: 6,
    fontSize: 11,
    lineHeight: 15,
    fontVariant: ['tabular-nums'],
    color: COLORS.ink,
  },
  meta: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 9,
    rowGap: 7,
    marginTop: 7,
  },
  group: {
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 7,
    rowGap: 4,
  },
  channel: {
    maxWidth: 84,
    minHeight: 22,
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderWidth: 0.5,
    borderColor: COLORS.accent,
    borderRadius: 11,
  },
  channelName: { fontSize: 10, lineHeight: 14, color: COLORS.accent },
  tag: { maxWidth: '100%', fontSize: 12, lineHeight: 16, color: COLORS.accent },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    marginTop: 12,
  },
  footerRule: { width: 38, height: 0.5, backgroundColor: COLORS.rule },
  footerDot: { width: 4, height: 4, borderRadius: 2, backgroundColor: COLORS.accent },
  signature: {
    flexShrink: 1,
    fontFamily: QUOTE_SERIF,
    fontSize: 10,
    lineHeight: 16,
    color: COLORS.ink,
  },
}))
