import { StyleSheet, View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { roundLabel } from '@/i18n/phrases'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { Brand } from '../Brand'
import { CardCover } from '../CardCover'
import { QUOTE_SERIF } from '../faces'
import { Paper } from '../Paper'
import { Rule } from '../Rule'
import { Stars } from '../Stars'
import { hairline, px, pxRaw } from '../units'
import { useGrowing } from '../useGrowing'
import { useSignature } from '../useSignature'
import { contentOf, daysText, dayText, keyOf } from './content'
import type { CalendarShareItem, CalendarShareRecord } from './share-items'

const COLORS = {
  paper: '#F6F2EA',
  ink: '#272B2E',
  muted: '#6B6D6D',
  accent: '#174F86',
  rule: '#D0CBC0',
}

/** The month as a catalogue along a line of time. */
export function CalendarMonthEditorialSection({ item }: { item: CalendarShareItem }) {
  const t = useText()
  const records = useGrowing(item.records)
  const signature = useSignature()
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

const MOST_CHANNELS = 2

interface RecordProps {
  record: CalendarShareRecord
  isLast: boolean
}

function CalendarMonthEditorialRecord({ record, isLast }: RecordProps) {
  const t = useText()
  const { cover, rating, progress, channels, tags } = contentOf(
    record,
    styles.cover.width,
    MOST_CHANNELS,
  )
  const weekday = new Date(record.shareTimestamp).getDay()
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
        <View style={styles.dot} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    overflow: 'hidden',
    paddingTop: px(28),
    paddingHorizontal: px(27),
    paddingBottom: px(14),
    backgroundColor: COLORS.paper,
  },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: px(12) },
  heading: { flex: 1 },
  title: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(39),
    lineHeight: px(48),
    letterSpacing: pxRaw(1.5),
    color: COLORS.ink,
  },
  titleBar: {
    width: px(23),
    height: px(2),
    marginTop: px(4),
    marginBottom: px(10),
    backgroundColor: COLORS.accent,
  },
  days: {
    fontFamily: PLATFORM_FAMILY,
    fontSize: px(12),
    lineHeight: px(18),
    letterSpacing: pxRaw(0.5),
    fontVariant: ['tabular-nums'],
    color: COLORS.ink,
  },
  brand: { marginTop: px(8) },
  name: { fontFamily: QUOTE_SERIF, fontSize: px(17), lineHeight: px(22), color: COLORS.ink },
  latinName: {
    lineHeight: px(11),
    fontWeight: 'bold',
    letterSpacing: pxRaw(2.4),
    color: COLORS.accent,
  },
  list: { marginTop: px(17) },
  record: { flexDirection: 'row' },
  when: { width: px(58), flexShrink: 0, paddingTop: px(12), paddingRight: px(11) },
  day: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(16),
    lineHeight: px(21),
    fontVariant: ['tabular-nums'],
    color: COLORS.accent,
  },
  weekday: {
    fontFamily: PLATFORM_FAMILY,
    marginTop: px(3),
    fontSize: px(12),
    lineHeight: px(16),
    color: COLORS.muted,
  },
  round: {
    marginTop: px(5),
    fontFamily: QUOTE_SERIF,
    fontSize: px(12),
    lineHeight: px(16),
    color: COLORS.accent,
  },
  main: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: px(16),
    minHeight: px(88),
    paddingVertical: px(10),
    paddingLeft: px(12),
  },
  dot: {
    position: 'absolute',
    top: px(18),
    left: (hairline - px(5)) / 2,
    width: px(5),
    height: px(5),
    borderRadius: px(5) / 2,
    backgroundColor: COLORS.accent,
  },
  cover: { width: px(65), height: px(92), borderRadius: px(2) },
  details: { flex: 1 },
  recordTitle: {
    fontSize: px(18),
    lineHeight: px(24),
    letterSpacing: pxRaw(0.2),
    color: COLORS.ink,
  },
  rating: { marginTop: px(6) },
  progress: {
    fontFamily: PLATFORM_FAMILY,
    marginTop: px(6),
    fontSize: px(11),
    lineHeight: px(15),
    fontVariant: ['tabular-nums'],
    color: COLORS.ink,
  },
  meta: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: px(9),
    rowGap: px(7),
    marginTop: px(7),
  },
  group: {
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: px(7),
    rowGap: px(4),
  },
  channel: {
    maxWidth: px(84),
    minHeight: px(22),
    justifyContent: 'center',
    paddingHorizontal: px(8),
    borderWidth: hairline,
    borderColor: COLORS.accent,
    borderRadius: px(11),
  },
  channelName: { fontSize: px(10), lineHeight: px(14), color: COLORS.accent },
  tag: { maxWidth: '100%', fontSize: px(12), lineHeight: px(16), color: COLORS.accent },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: px(8),
    marginTop: px(12),
  },
  footerRule: { width: px(38), height: hairline, backgroundColor: COLORS.rule },
  footerDot: {
    width: px(4),
    height: px(4),
    borderRadius: px(2),
    backgroundColor: COLORS.accent,
  },
  signature: {
    flexShrink: 1,
    fontFamily: QUOTE_SERIF,
    fontSize: px(10),
    lineHeight: px(16),
    color: COLORS.ink,
  },
})
