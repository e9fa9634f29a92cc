/*
 * Draws one event of the timeline as a pressable row: the axis with its dot, a title of up to two
 * lines, an optional step title and a line naming the work. Progress entries and notes share this
 * layout, and the parts that only progress has drop out for notes. The custom memo check compares
 * item, entry and isPeriodEnd by identity, so new objects with equal contents still draw the row
 * again, and any further prop used here has to join that check.
 */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { navigation } from '@/utils/navigation'
import { ItemTag } from '@/views/ItemTag'
import { isProgressEntry } from '@/views/timeline/entries'
import { createTimelineAxisStyles } from './axis'
import type { EventRow as Row } from './timeline-rows'

/** More than two lines can show. */
const MOST_LETTERS = 300

/** One thing that happened with a work, or a note about it. */
export const EventRow = memo(
  function EventRow({ item, entry, isPeriodEnd }: Pick<Row, 'item' | 'entry' | 'isPeriodEnd'>) {
    const styles = useStyles()
    const { colors } = useTheme()
    const t = useText()
    // Undefined for a note, so the skip text, step title and tag below are left out.
    const progress = isProgressEntry(entry) ? entry : undefined
    // Trimming comes before the cut and the fallback, so content of spaces alone shows the
    // translated note label. The skip text is added after the cut and does not count towards the
    // limit.
    const title = entry.content.trim().slice(0, MOST_LETTERS) || t('timeline_note')
    return (
      <Press
        style={[styles.row, isPeriodEnd && styles.periodEnd]}
        onPress={() => navigation.navigate('UserItem', { item: item.id })}
        testID="timeline-event"
      >
        <View style={styles.axis} pointerEvents="none">
          <View style={styles.rail} />
          <View style={styles.dot} />
        </View>
        <Text style={styles.title} numberOfLines={2}>
          {title + (progress?.skipText ?? '')}
        </Text>
        {progress?.stepTitle && (
          <Text style={styles.quiet} numberOfLines={1}>
            {progress.stepTitle}
          </Text>
        )}
        <View style={styles.work}>
          <Image
            source={{ uri: getItemThumbImage(item) }}
            recyclingKey={item.id}
            style={styles.cover}
          />
          {progress?.tag && <ItemTag title={progress.tag} />}
          <Text style={[styles.quiet, styles.name]} numberOfLines={1}>
            {item.title}
          </Text>
          <Icon name="chevron-right" size={18} color={colors.quietText} />
        </View>
      </Press>
    )
  },
  (before, next) =>
    before.item === next.item &&
    before.entry === next.entry &&
    before.isPeriodEnd === next.isPeriodEnd,
)

const useStyles = createStyles(({ colors, fonts, dark }) => {
  const { axis, rail, dot } = createTimelineAxisStyles(scale)
  // The row and the dot both use this padding; changed for one alone, the dot would leave the
  // middle of the title's first line. With a padding of 7, a line height of 24 and a dot of 11,
  // its top is 7 + 6.5 = 13.5, rounded to 14.
  const paddingTop = scale(7)
  const lineHeight = Number(fonts.title.lineHeight)
  return {
    row: {
      minHeight: 72,
      gap: 4,
      paddingTop,
      paddingBottom: 10,
      paddingLeft: scale(49),
      paddingRight: scale(22),
    },
    periodEnd: { marginBottom: 16 },
    axis,
    rail: { ...rail, backgroundColor: dark ? colors.border : '#D8DCE2' },
    dot: {
      ...dot,
      // Level with the middle of the title's first line.
      top: Math.max(0, Math.round(paddingTop + (lineHeight - dot.height) / 2)),
      backgroundColor: colors.activeColor,
      borderColor: colors.pageBackground,
    },
    title: { ...fonts.title, ...fonts.faceMedium },
    quiet: { ...fonts.subtitle, color: colors.quietText },
    work: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    name: { flexShrink: 1, flexGrow: 1 },
    cover: {
      width: 24,
      height: 32,
      borderRadius: 3,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.entryLine,
    },
  }
})
