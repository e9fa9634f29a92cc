/*
 * Draws the week card: a journal page with a title, the days of the week as subtitle, one row for
 * each round of a work and a signature at the foot. The section settles the texts that the rows
 * share and passes them down. A row gets its cover, rating, progress, channels and tags from
 * contentOf in one go and leaves out whatever is empty. The style sheet at the end serves all
 * three components, and parts of it are handed on to ProgressBar and ChannelBadge as their look.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useLanguage, useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { FitText } from '../FitText'
import { SONGTI, SONGTI_BOLD } from '../faces'
import { JOURNAL, JOURNAL_TITLE, JournalPage } from '../JournalPage'
import { RatingStars } from '../RatingStars'
import { Rule } from '../Rule'
import { px } from '../units'
import { useGrowing } from '../useGrowing'
import { useSignature } from '../useSignature'
import { ChannelBadge } from './ChannelBadge'
import { activityText, contentOf, keyOf, weekText } from './content'
import { ProgressBar } from './ProgressBar'
import type { CalendarShareItem, CalendarShareRecord } from './share-items'

/**
 * Ties together the day line, the rating with its stars and the fill of the progress bar.
 */
const ACCENT = '#174F7F'

/** The week as a quiet page of a journal. */
export function CalendarWeekSection({ item }: { item: CalendarShareItem }) {
  const styles = useStyles()
  const t = useText()
  // The rows are drawn from this list, but the last row is found by the length of item.records. As
  // long as this list is the shorter one, no row counts as last and each keeps the rule that parts
  // it from the next.
  const records = useGrowing(item.records)
  const signature = useSignature()
  // The texts of the item are plain strings, so an empty one means "not given" and falls back to
  // the translation. With ?? in place of || the caption would stay blank.
  const captions = {
    channel: item.channelText || t('channel'),
    label: item.labelText || t('label'),
  }
  return (
    <JournalPage
      title={<Text style={styles.title}>{item.titleText || t('share_calendar_week_title')}</Text>}
      subtitle={weekText(item, t)}
    >
      {records.map((record, index) => (
        <CalendarWeekRecord
          key={keyOf(record)}
          record={record}
          captions={captions}
          isLast={index === item.records.length - 1}
        />
      ))}
      <View style={styles.footer}>
        <Rule edge="top" color={JOURNAL.rule} />
        <Text numberOfLines={1} style={styles.signature}>
          {signature}
        </Text>
      </View>
    </JournalPage>
  )
}

interface RecordProps {
  record: CalendarShareRecord
  captions: { channel: string; label: string }
  /**
   * Leaves out the closing rule, as the footer of the page draws its own.
   */
  isLast: boolean
}

function CalendarWeekRecord({ record, captions, isLast }: RecordProps) {
  const styles = useStyles()
  const t = useText()
  // The width is the 78 of the style sheet after createCardStyles has turned it into points, the
  // unit in which coverOf chooses between the thumbnail and the full picture. At most three
  // channels and three tags come back. An empty cover and a null rating mean that there is nothing
  // to draw.
  const { cover, rating, progress, channels, tags } = contentOf(record, styles.cover.width)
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
            color={ACCENT}
            starColor={ACCENT}
            size={px(14)}
            style={styles.rating}
            valStyle={styles.ratingValue}
          />
        )}
        {progress && <ProgressBar progress={progress} color={ACCENT} look={styles} />}
        {channels.length > 0 && (
          <MetaRow label={captions.channel}>
            {channels.map((channel) => (
              <ChannelBadge
                key={channel.value}
                channel={channel}
                size={px(14)}
                borderRadius={px(3)}
                look={styles}
              >
                {channel.icon && (
                  <View style={styles.channelIcon}>
                    <Icon name={channel.icon} size={px(10)} color={JOURNAL.ink} />
                  </View>
                )}
              </ChannelBadge>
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
      {!isLast && <Rule color={JOURNAL.rule} />}
    </View>
  )
}

/**
 * The caption keeps a fixed width and doesn't shrink, so the channels and the tags below them
 * start at the same edge. What doesn't fit beside it wraps within its own column.
 */
function MetaRow({ label, children }: { label: string; children: ReactNode }) {
  const styles = useStyles()
  // The language decides and not the length of the label: the caption is 54 wide in English, 36
  // otherwise.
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

/**
 * The numbers are in units of the card, so sizes passed as props need px() while these don't. The
 * least height of a record is 106 + 2 * 18 = 142, the cover with its padding, so a row without a
 * cover is no lower than one with it. The keys progress, progressText, track, channel and
 * channelName are read by ProgressBar and ChannelBadge through look and can't be renamed here
 * alone.
 */
const useStyles = createCardStyles(() => ({
  title: { fontFamily: SONGTI_BOLD, ...JOURNAL_TITLE },
  record: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 18,
    minHeight: 106 + 2 * 18,
    paddingVertical: 18,
  },
  cover: { width: 78, height: 106, borderRadius: 7 },
  details: { flex: 1 },
  activity: {
    marginBottom: 3,
    fontFamily: SONGTI,
    fontSize: 14,
    lineHeight: 17,
    fontVariant: ['tabular-nums'],
    color: ACCENT,
  },
  recordTitle: { fontSize: 21, lineHeight: 29, letterSpacing: 0.3, color: JOURNAL.ink },
  rating: { marginTop: 6 },
  ratingValue: { fontFamily: SONGTI, fontSize: 13, lineHeight: 17, fontWeight: '400' },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  progressText: {
    minWidth: 52,
    fontFamily: SONGTI,
    fontSize: 14,
    lineHeight: 17,
    color: JOURNAL.ink,
  },
  track: { flex: 1, height: 4, borderRadius: 2, backgroundColor: JOURNAL.track },
  meta: { flexDirection: 'row', alignItems: 'center', marginTop: 7 },
  caption: {
    width: 36,
    flexShrink: 0,
    fontFamily: SONGTI,
    fontSize: 11,
    lineHeight: 16,
    color: JOURNAL.faint,
  },
  longCaption: { width: 54 },
  metaContent: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 7 },
  channel: { maxWidth: 88, gap: 4 },
  channelIcon: {
    width: 14,
    height: 14,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 3,
    backgroundColor: '#FFF',
  },
  channelName: { lineHeight: 15, color: JOURNAL.ink },
  tag: { maxWidth: '100%', fontSize: 12, lineHeight: 16, color: JOURNAL.ink },
  footer: { alignItems: 'center', paddingTop: 13 },
  signature: { fontFamily: SONGTI, fontSize: 11, lineHeight: 17, color: JOURNAL.ink },
}))
