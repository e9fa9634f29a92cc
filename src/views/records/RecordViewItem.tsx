/*
 * Draws a work as a cover beside two lines. Badges, title and labels share the first; the second
 * holds the progress or, without any, the byline, and ends with the channel icons. What a press
 * does is left to RowFrame, which receives the remaining props.
 */
import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { ChannelIcons } from './ChannelIcons'
import { LabelStrip } from './LabelStrip'
import { ProgressLine } from './ProgressLine'
import { RecordBadges } from './RecordBadges'
import { type RecordRowProps, RowFrame } from './RowFrame'
import { describeItem, labelsOf } from './record-item'

/** A work as a compact row: a small cover and two lines. */
export function RecordViewItem({
  item,
  hasLabels = false,
  channels = [],
  progress,
  progressWidth,
  fadeBackground,
  ...press
}: RecordRowProps) {
  const styles = useStyles()
  // The theme's background is what the labels fade into when the caller names no colour. On any
  // other ground it would show as a patch at the end of the strip, so such callers must pass
  // fadeBackground.
  const { colors } = useTheme()
  // `thumb` is the rating that goes to RecordBadges, not a picture; the cover comes from
  // getItemThumbImage.
  const { title, thumb, byline } = describeItem(item)
  // Without a progressWidth this is false, which means the fixed bar with its numbers.
  const full = progressWidth === 'full'
  // RowFrame hands props it does not use itself on to Press. Props meant for the layout are
  // therefore taken out above, and a new one in RecordRowProps needs the same.
  return (
    <RowFrame {...press} item={item} style={styles.row} testID="home-list-item">
      <Image source={{ uri: getItemThumbImage(item) }} style={styles.cover} transition={0} />
      <View style={styles.lines}>
        <View style={styles.line}>
          <View style={styles.heading}>
            <RecordBadges item={item} thumb={thumb} />
            <Text style={styles.title} numberOfLines={1}>
              {title}
            </Text>
          </View>
          {hasLabels && item.labelInfo.length > 0 && (
            <LabelStrip
              labels={labelsOf(item)}
              ground={fadeBackground ?? colors.background}
              style={styles.labels}
            />
          )}
        </View>
        <View style={[styles.line, styles.second]}>
          {progress ? (
            <ProgressLine item={item} progress={progress} full={full} height={4} />
          ) : (
            <Text style={styles.byline} numberOfLines={1}>
              {byline}
            </Text>
          )}
          {channels.length > 0 && <ChannelIcons channels={channels} />}
        </View>
      </View>
    </RowFrame>
  )
}

/**
 * Without its minimum of 19, a second line with nothing but a full bar would be 4 points high, and
 * the title would sit lower, since the row centres its lines against the cover.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 6 },
  cover: { width: 28, height: 40, borderRadius: 3 },
  lines: { flex: 1, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 5, flexShrink: 1 },
  title: { ...fonts.h4, flexShrink: 1 },
  // A long title gives way first, down to half of the line.
  labels: { flexShrink: 0, maxWidth: '50%' },
  second: { minHeight: 19 },
  byline: { color: colors.quietText, flexShrink: 1 },
}))
