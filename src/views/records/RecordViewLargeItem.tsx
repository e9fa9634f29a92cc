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
  tagMode = 1,
  thumbMode = 1,
  channelMode = 1,
  channelList = [],
  progress,
  progressWidth = 'fixed',
  fadeBackground,
  ...press
}: RecordRowProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { title, thumb, byline } = describeItem(item)
  const shownThumb = thumbMode === 1 ? thumb : undefined
  const hasBadges =
    item.status !== COMMON.NORMAL ||
    resolveThumb(shownThumb) !== null ||
    passOfItem(item) !== '' ||
    showsChase(item)
  const hasChannels = channelMode === 1 && channelList.length > 0
  const hasLabels = tagMode === 1 && item.labelInfo.length > 0
  // Four lines are as high as the cover.
  const hasByline = byline !== '' && !(hasBadges && progress && (hasChannels || hasLabels))
  return (
    <RowFrame {...press} item={item} style={styles.row} testID="home-list-item-large">
      <Image source={{ uri: getItemThumbImage(item) }} style={styles.cover} transition={0} />
      <View style={styles.lines}>
        {hasBadges && (
          <View style={styles.badges}>
            <RecordBadges item={item} thumb={shownThumb} />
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
        {(hasChannels || hasLabels) && (
          <View style={styles.line}>
            {hasChannels && <ChannelIcons channels={channelList} />}
            {hasLabels && (
              <LabelStrip labels={labelsOf(item)} ground={fadeBackground ?? colors.background} />
            )}
          </View>
        )}
      </View>
    </RowFrame>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', gap: 12, paddingVertical: 8 },
  cover: { width: 63, height: 91, borderRadius: 3 },
  lines: { flex: 1, gap: 6 },
  badges: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { ...fonts.h3 },
  byline: { color: colors.quietText },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
}))
