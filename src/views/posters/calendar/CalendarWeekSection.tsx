import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { type Translate, useLanguage, useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { resolveThumb } from '@/utils/thumb'
import { CardCover } from '../CardCover'
import { coverOf } from '../cover-of'
import { FitText } from '../FitText'
import { SONGTI, SONGTI_BOLD } from '../faces'
import { Paper } from '../Paper'
import { RatingStars } from '../RatingStars'
import { Rule } from '../Rule'
import { px, pxRaw, shareCardWidth } from '../units'
import { useGrowing } from '../useGrowing'
import { ChannelPicture } from './ChannelPicture'
import type { ShareChannel } from './channels'
import { activityText, keyOf, tagsOf, useSignature, weekText } from './content'
import { getCalendarWeekProgress } from './progress'
import type { CalendarShareItem, CalendarShareRecord } from './share-items'

const COLORS = {
  paper: '#F3EFE7',
  ink: '#272A28',
  muted: '#676C68',
  faint: '#989B96',
  accent: '#174F7F',
  rule: '#B9B8B2',
  track: '#DDDCD7',
}

/** The week as a quiet page of a journal. */
export function CalendarWeekSection({ item }: { item: CalendarShareItem }) {
  const t = useText()
  const records = useGrowing(item.records)
  const signature = useSignature()
  const captions = {
    channel: item.channelText || t('channel'),
    label: item.labelText || t('label'),
  }
  return (
    <Paper>
      <View style={styles.card} pointerEvents="none">
        <View style={styles.header}>
          <View style={styles.heading}>
            <Text style={styles.title}>{item.titleText || t('share_calendar_week_title')}</Text>
            <Text style={styles.days}>{weekText(item, t)}</Text>
          </View>
          <View style={styles.brand}>
            <Text style={styles.name}>Nomra</Text>
            <Text style={styles.latinName}>NOMRA</Text>
          </View>
        </View>
        <View style={styles.list}>
          {records.map((record, index) => (
            <CalendarWeekRecord
              key={keyOf(record)}
              record={record}
              captions={captions}
              isLast={index === item.records.length - 1}
              t={t}
            />
          ))}
        </View>
        <View style={styles.footer}>
          <Rule edge="top" color={COLORS.rule} />
          <Text numberOfLines={1} style={styles.signature}>
            {signature}
          </Text>
        </View>
      </View>
    </Paper>
  )
}

interface RecordProps {
  record: CalendarShareRecord
  captions: { channel: string; label: string }
  isLast: boolean
  t: Translate
}

const MOST_CHANNELS = 3

function CalendarWeekRecord({ record, captions, isLast, t }: RecordProps) {
  const cover = coverOf(record, styles.cover.width)
  const rating = resolveThumb(record.thumb)
  const progress = getCalendarWeekProgress(record)
  const channels = record.shareChannels.slice(0, MOST_CHANNELS)
  const tags = tagsOf(record)
  return (
    <View style={styles.record}>
      {cover !== '' && <CardCover uri={cover} style={styles.cover} />}
      <View style={styles.details}>
        <Text style={styles.activity}>{activityText(record, t)}</Text>
        <FitText numberOfLines={2} minimumFontScale={0.78} style={styles.recordTitle}>
          {record.title}
        </FitText>
        {rating !== null && (
          <RatingStars
            rating={String(rating)}
            color={COLORS.accent}
            starColor={COLORS.accent}
            size={px(14)}
            style={styles.rating}
            valStyle={styles.ratingValue}
          />
        )}
        {progress && (
          <View style={styles.progress}>
            <Text style={styles.progressText}>{progress.text}</Text>
            {progress.percentage !== null && (
              <View style={styles.track}>
                <View style={[styles.bar, { width: `${progress.percentage}%` }]} />
              </View>
            )}
          </View>
        )}
        {channels.length > 0 && (
          <MetaRow label={captions.channel}>
            {channels.map((channel) => (
              <ChannelBadge key={channel.value} channel={channel} />
            ))}
          </MetaRow>
        )}
        {tags.length > 0 && (
          <MetaRow label={captions.label}>
            {tags.map((tag, index) => (
              <Text key={index} numberOfLines={1} style={styles.tag}>
                {tag}
              </Text>
            ))}
          </MetaRow>
        )}
      </View>
      {!isLast && <Rule color={COLORS.rule} />}
    </View>
  )
}

function MetaRow({ label, children }: { label: string; children: ReactNode }) {
  const isEnglish = useLanguage() === 'en'
  return (
    <View style={styles.meta}>
      <Text numberOfLines={1} style={[styles.caption, isEnglish && styles.longCaption]}>
        {label}
      </Text>
      <View style={styles.metaContent}>{children}</View>
    </View>
  )
}

function ChannelBadge({ channel }: { channel: ShareChannel }) {
  return (
    <View style={styles.channel}>
      <ChannelPicture channel={channel} size={px(14)} borderRadius={px(3)}>
        {channel.icon && (
          <View style={styles.channelIcon}>
            <Icon name={channel.icon} size={px(10)} color={COLORS.ink} />
          </View>
        )}
      </ChannelPicture>
      <Text numberOfLines={1} style={styles.channelName}>
        {channel.label}
      </Text>
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    width: shareCardWidth,
    overflow: 'hidden',
    paddingTop: px(38),
    paddingHorizontal: px(29),
    paddingBottom: px(16),
    backgroundColor: COLORS.paper,
  },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: px(12) },
  heading: { flex: 1, gap: px(4) },
  title: {
    fontFamily: SONGTI_BOLD,
    fontSize: px(39),
    lineHeight: px(50),
    letterSpacing: pxRaw(1.6),
    color: COLORS.ink,
  },
  days: {
    fontFamily: SONGTI,
    fontSize: px(13),
    lineHeight: px(20),
    fontVariant: ['tabular-nums'],
    color: COLORS.muted,
  },
  brand: { alignItems: 'center', marginTop: px(7) },
  name: { fontFamily: SONGTI_BOLD, fontSize: px(16), lineHeight: px(21), color: COLORS.ink },
  latinName: {
    fontFamily: PLATFORM_FAMILY,
    fontSize: px(7),
    lineHeight: px(10),
    letterSpacing: pxRaw(1.4),
    color: COLORS.muted,
  },
  list: { marginTop: px(16) },
  record: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: px(18),
    minHeight: px(106 + 2 * 18),
    paddingVertical: px(18),
  },
  cover: { width: px(78), height: px(106), borderRadius: px(7) },
  details: { flex: 1 },
  activity: {
    marginBottom: px(3),
    fontFamily: SONGTI,
    fontSize: px(14),
    lineHeight: px(17),
    fontVariant: ['tabular-nums'],
    color: COLORS.accent,
  },
  recordTitle: {
    fontSize: px(21),
    lineHeight: px(29),
    letterSpacing: pxRaw(0.3),
    color: COLORS.ink,
  },
  rating: { marginTop: px(6) },
  ratingValue: {
    fontFamily: SONGTI,
    fontSize: px(13),
    lineHeight: px(17),
    fontWeight: '400',
  },
  progress: { flexDirection: 'row', alignItems: 'center', gap: px(8), marginTop: px(8) },
  progressText: {
    minWidth: px(52),
    fontFamily: SONGTI,
    fontSize: px(14),
    lineHeight: px(17),
    fontVariant: ['tabular-nums'],
    color: COLORS.ink,
  },
  track: {
    flex: 1,
    height: px(4),
    overflow: 'hidden',
    borderRadius: px(2),
    backgroundColor: COLORS.track,
  },
  bar: { height: '100%', backgroundColor: COLORS.accent },
  meta: { flexDirection: 'row', alignItems: 'center', marginTop: px(7) },
  caption: {
    width: px(36),
    flexShrink: 0,
    fontFamily: SONGTI,
    fontSize: px(11),
    lineHeight: px(16),
    color: COLORS.faint,
  },
  longCaption: { width: px(54) },
  metaContent: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: px(7),
  },
  channel: { maxWidth: px(88), flexDirection: 'row', alignItems: 'center', gap: px(4) },
  channelIcon: {
    width: px(14),
    height: px(14),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: px(3),
    backgroundColor: '#FFF',
  },
  channelName: { flexShrink: 1, fontSize: px(11), lineHeight: px(15), color: COLORS.ink },
  tag: { maxWidth: '100%', fontSize: px(12), lineHeight: px(16), color: COLORS.ink },
  footer: { alignItems: 'center', paddingTop: px(13) },
  signature: { fontFamily: SONGTI, fontSize: px(11), lineHeight: px(17), color: COLORS.ink },
})
