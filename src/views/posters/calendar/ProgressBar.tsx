/*
 * Shows progress as text and, unless the percentage is null, as a bar filled to that share of its
 * track: "12 / 300" comes with 4 and fills 4%. A percentage of 0 still draws the empty track.
 */
import { type TextStyle, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { createCardStyles } from '../card-styles'
import type { ShareProgress } from './progress'

interface ProgressBarProps {
  progress: ShareProgress
  color: string
  /**
   * Laid over the styles below, so the card wins where both set a value; only the width and colour
   * of the fill come later.
   */
  look: { progress: ViewStyle; progressText: TextStyle; track: ViewStyle; bar?: ViewStyle }
}

/** How far a work has come; the bar is there only where the end is known. */
export function ProgressBar({ progress: { text, percentage }, color, look }: ProgressBarProps) {
  const styles = useStyles()
  return (
    <View style={[styles.progress, look.progress]}>
      <Text style={[styles.text, look.progressText]}>{text}</Text>
      {percentage !== null && (
        <View style={[styles.track, look.track]}>
          <View
            style={[styles.bar, look.bar, { width: `${percentage}%`, backgroundColor: color }]}
          />
        </View>
      )}
    </View>
  )
}

const useStyles = createCardStyles(() => ({
  progress: { marginTop: 8 },
  text: { fontVariant: ['tabular-nums'] },
  track: { overflow: 'hidden' },
  bar: { height: '100%' },
}))
