/*
 * Draws a work as a tall row whose lines appear only when they have something to show; the title
 * is the one that stays. The conditions are worked out before rendering, because the byline
 * depends on which other lines are there. Presses go through RowFrame, as in the compact row.
 */
import { View } from 'react-native'
import { COMMON } from '@/constants/common'
import { Image } from '@/kit/Image'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { resolveThumb } from '@/utils/thumb'
import { ChannelIcons } from './ChannelIcons'
import { LabelStrip } from './LabelStrip'
import { ProgressLine } from './ProgressLine'
import { RecordBadges } from './RecordBadges'
import { type RecordRowProps, RowFrame } from './RowFrame'
import { describeItem, labelsOf, passOfItem, showsChase } from './record-item'

/** A work as a large row, with a line for each kind of information. */
export function RecordViewLargeItem({
  item,
  hasLabels = false,
  channels = [],
  progress,
  progressWidth,
  fadeBackground,
  ...press
}: RecordRowProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { title, thumb, byline } = describeItem(item)
  // These conditions repeat those under which RecordBadges shows something and must change along
  // with it. A badge missing here would stay hidden when it is the only one, while a condition too
  // many would leave an empty line that still costs a gap.
  const hasBadges =
    item.status !== COMMON.NORMAL ||
    resolveThumb(thumb) !== null ||
    passOfItem(item) !== '' ||
    showsChase(item)
  // An empty list stands for both "not wanted" and "none", so the length alone decides below.
  const labels = hasLabels ? labelsOf(item) : []
  // Channels and labels share one line, so either is enough for it. With badges, title and
  // progress it makes four lines and the byline goes; a work with badges and progress but no marks
  // keeps its byline as the fourth.
  const hasMarks = channels.length > 0 || labels.length > 0
  // Four lines are as high as the cover.
  const hasByline = byline !== '' && !(hasBadges && progress && hasMarks)
  return (
    <RowFrame {...press} item={item} style={styles.row} testID="home-list-item-large">
      <Image source={{ uri: getItemThumbImage(item) }} style={styles.cover} transition={0} />
      <View style={styles.lines}>
        {hasBadges && (
          <View style={styles.badges}>
            <RecordBadges item={item} thumb={thumb} />
          </View>
        )}
        <Text style={styles.title} numberOfLines={1}>
          {title}
        </Text>
        {hasByline && (
          <Text style={styles.byline} numberOfLines={1}>
            {byline}
          </Text>
        )}
        {progress && (
          <View style={styles.line}>
            <ProgressLine
              item={item}
              progress={progress}
              full={progressWidth === 'full'}
              height={6}
            />
          </View>
        )}
        {hasMarks && (
          <View style={styles.line}>
            {channels.length > 0 && <ChannelIcons channels={channels} />}
            {labels.length > 0 && (
              <LabelStrip labels={labels} ground={fadeBackground ?? colors.background} />
            )}
          </View>
        )}
      </View>
    </RowFrame>
  )
}

/**
 * Four lines spend three gaps, 18 of the cover's 91 points, which leaves 73 for their content.
 * Changing the gap, the fonts or the cover's height shifts the balance on which the choice about
 * the byline rests.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', gap: 12, paddingVertical: 8 },
  cover: { width: 63, height: 91, borderRadius: 3 },
  lines: { flex: 1, gap: 6 },
  badges: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { ...fonts.h3 },
  byline: { color: colors.quietText },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
}))
