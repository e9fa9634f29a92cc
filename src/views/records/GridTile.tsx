/*
 * Draws one work of the grid as a single press target that opens its record. Badges, channel
 * discs, the title of the last step, labels and a progress bar all lie over the cover, so their
 * heights are worked out first and given to shareCover. The room it returns sets where the step
 * and the labels stand and how high the badges and labels may grow. The title follows below the
 * cover.
 */
import { type TextStyle, View } from 'react-native'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { ChannelIcons } from './ChannelIcons'
import { shareCover } from './grid'
import { LabelPill } from './LabelPill'
import { ProgressFill } from './ProgressFill'
import type { RowProgress } from './progress'
import { RecordBadges } from './RecordBadges'
import { openRecord } from './RowFrame'
import type { ChannelEntry } from './record-channels'
import { labelsOf, type RecordItem } from './record-item'

interface Props {
  item: RecordItem
  /** Of the cover, in points. */
  width: number
  height: number
  largeTitle: boolean
  /**
   * Whether labels are wanted at all; a record without any still gets no room for them.
   */
  hasLabels: boolean
  channels: readonly ChannelEntry[]
  progress: RowProgress | null
}

/** A work as its cover, with what is known of it on top and its title below. */
export function GridTile({
  item,
  width,
  height,
  largeTitle,
  hasLabels,
  channels,
  progress,
}: Props) {
  const styles = useStyles()
  const lineHeight = Number(useTheme().fonts.content.lineHeight)
  // Taken from the last step of the first round. A missing round, missing steps or an empty list
  // end in undefined, and an item with shua gives an empty string; in each case no height is
  // reserved for the step.
  const stepTitle = item.shua ? '' : item.timeInfo[0]?.stepInfo?.at(-1)?.stepTitle
  // Being a const, this check also tells the compiler that progress is not null where the bar is
  // drawn.
  const hasBar = progress !== null && !progress.infinity
  // A part that is not drawn counts as 0. With a line height of 16 the step asks for 16 + 2 * 2 =
  // 20 and a line of labels for 16 + 7 = 23. These sums have to follow the paddings and margins in
  // the styles below, or the parts would overlap or be cut.
  const room = shareCover({
    height,
    hasBar,
    stepHeight: stepTitle ? lineHeight + 2 * STEP_PADDING : 0,
    labelHeight: hasLabels && item.labelInfo.length > 0 ? lineHeight + LABEL_SPACE : 0,
  })
  return (
    <Press style={{ width }} onPress={() => openRecord(item)} testID="home-list-item">
      <View style={[styles.frame, { height }]}>
        <Image source={{ uri: getItemThumbImage(item) }} style={styles.cover} />
        {stepTitle && (
          <Text style={[styles.step, { top: room.stepTop }]} numberOfLines={1}>
            {stepTitle}
          </Text>
        )}
        <View style={[styles.top, { maxHeight: room.badgesHeight }]}>
          <View style={styles.badges}>
            <RecordBadges
              item={item}
              thumb={item.thumb}
              style={styles.badge}
              textStyle={BADGE_TEXT}
            />
          </View>
          {channels.length > 0 && (
            <ChannelIcons
              channels={channels}
              size={14}
              color="#000"
              ground="#fff"
              style={styles.channels}
            />
          )}
        </View>
        {room.labelsHeight > 0 && (
          <View
            style={[styles.labels, { bottom: room.labelsBottom, maxHeight: room.labelsHeight }]}
          >
            {labelsOf(item).map((label) => (
              <LabelPill
                key={label.id}
                label={label}
                style={styles.label}
                textStyle={styles.labelText}
              />
            ))}
          </View>
        )}
        {hasBar && (
          <View style={styles.bar}>
            <ProgressFill step={progress.step} total={progress.total} />
          </View>
        )}
      </View>
      <View style={styles.titleRoom}>
        <Text style={[styles.title, largeTitle && styles.largeTitle]} numberOfLines={2}>
          {item.title || item.info?.title}
        </Text>
      </View>
    </Press>
  )
}

/**
 * Reserved even for a title of one line: a line height of 20 gives 40. Without a line height it is
 * 0 and the title takes its natural height.
 */
const twoLines = ({ lineHeight = 0 }: TextStyle) => 2 * lineHeight

/**
 * Used in the step's style and in the height reserved for it, so that both change together.
 */
const STEP_PADDING = 2
/** Within a label and below it. */
const LABEL_SPACE = 7
/** Browsers set the dots of a cut title behind a line that is already centred, past the tile's edge. */
const ELLIPSIS = 8
/**
 * Outside the component, so each render passes on the same object.
 */
const BADGE_TEXT = { color: '#666' }

/**
 * Some of these numbers depend on each other. The channels' 30 is two discs of 14 and the gap of
 * 2, so another disc size in GridTile needs another width here. The bar's height of 6 less its
 * padding of 2 above and below leaves 2 for the fill. titleRoom reaches 8 past the tile on both
 * sides and the title pads by the same 8, so the text keeps the tile's width while the dots have
 * space.
 */
const useStyles = createStyles(({ fonts }) => ({
  frame: { borderRadius: 3, boxShadow: '1px 1px 3px rgba(0,0,0,0.1)' },
  cover: { width: '100%', height: '100%', borderRadius: 3 },
  step: {
    ...fonts.content,
    position: 'absolute',
    left: 0,
    right: 0,
    paddingHorizontal: 2,
    paddingVertical: STEP_PADDING,
    textAlign: 'center',
    color: '#fff',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  top: {
    position: 'absolute',
    top: 3,
    left: 4,
    right: 4,
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 2,
    overflow: 'hidden',
  },
  // Two in a line.
  channels: { maxWidth: 30, flexWrap: 'wrap', justifyContent: 'flex-end' },
  badges: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 2 },
  badge: { backgroundColor: 'rgba(255,255,255,0.9)', borderColor: '#999' },
  labels: {
    position: 'absolute',
    left: 4,
    right: 0,
    overflow: 'hidden',
    flexDirection: 'row',
    flexWrap: 'wrap',
  },
  label: {
    flexShrink: 1,
    paddingHorizontal: 6,
    marginRight: 3,
    marginBottom: 3,
    borderWidth: 0,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  labelText: { ...fonts.content, color: '#fff' },
  bar: {
    position: 'absolute',
    left: 4,
    bottom: 3,
    width: '90%',
    height: 6,
    padding: 2,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: '#fff',
  },
  titleRoom: { marginTop: 5, marginHorizontal: -ELLIPSIS },
  // All lines of covers are equally high.
  title: {
    ...fonts.subtitle,
    minHeight: twoLines(fonts.subtitle),
    paddingHorizontal: ELLIPSIS,
    textAlign: 'center',
  },
  largeTitle: { ...fonts.title, minHeight: twoLines(fonts.title) },
}))
