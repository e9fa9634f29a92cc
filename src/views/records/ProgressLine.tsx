/*
 * Draws the progress of one work in a row, in a form chosen by `infinity`. With an end in sight, a
 * track holds ProgressFill and the numbers stand beside it; without one, infinityProgressText
 * words the state for a pill. The compact and the large row share it and differ in the bar's
 * height.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { ProgressFill } from './ProgressFill'
import { infinityProgressText, type RowProgress } from './progress'
import type { RecordItem } from './record-item'

interface Props {
  item: RecordItem
  progress: RowProgress
  full: boolean
  /** Of the bar, in layout units. */
  height: number
}

/** How far a work has been read: a bar and its numbers, or a text when it has no end. */
export function ProgressLine({ item, progress, full, height }: Props) {
  const styles = useStyles()
  const t = useText()
  // The unit falls back to an empty string because it goes into a template, where undefined would
  // be printed after the total.
  const { step, total, unit = '', infinity } = progress
  // `height` has no effect in this case, as the pill takes its height from its text.
  if (infinity) {
    return (
      <View style={[styles.line, full && styles.full]}>
        <InfinityProgressPill text={infinityProgressText(item, progress, t)} />
      </View>
    )
  }
  // With `full`, the line and the track both get flex 1: the track can only fill a width that the
  // line has taken first. Otherwise the track keeps its 109 points and the numbers, such as
  // "45/300页", are what shrinks.
  return (
    <View style={[styles.line, full && styles.full]}>
      <View style={[styles.track, full ? styles.full : styles.fixed, { height }]}>
        <ProgressFill step={step} total={total} />
      </View>
      {!full && (
        <Text style={styles.numbers} numberOfLines={1}>
          {`${step}/${total}${unit}`}
        </Text>
      )}
    </View>
  )
}

function InfinityProgressPill({ text }: { text: string }) {
  const styles = useStyles()
  return (
    <View style={styles.pill}>
      <Text style={styles.pillText} numberOfLines={1}>
        {text}
      </Text>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, flexShrink: 1 },
  full: { flex: 1 },
  fixed: { width: 109 },
  track: {
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: dark ? 'rgba(255,255,255,0.15)' : 'rgba(0,0,0,0.1)',
  },
  numbers: { ...fonts.body, color: colors.quietText, flexShrink: 1 },
  pill: {
    paddingHorizontal: 8,
    borderRadius: 16,
    backgroundColor: dark ? colors.brand : '#7890d4',
  },
  pillText: { ...fonts.body, lineHeight: fonts.subtitle.lineHeight, color: '#fff' },
}))
