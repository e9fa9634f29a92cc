import { type StyleProp, View, type ViewStyle } from 'react-native'
import { createStyles } from '@/theme/styles'
import { ProgressFill } from '@/views/records/ProgressFill'

interface Props {
  /** From 0 to 1. */
  percent: number
  /** On a darkened cover, whatever the theme. */
  onCover?: boolean
  /** Its width, and what it needs among its neighbours. */
  style?: StyleProp<ViewStyle>
}

/** How much of a shared list, or of a work in it, is done. The numbers stand beside it. */
export function ProgressBar({ percent, onCover = false, style }: Props) {
  const styles = useStyles()
  return (
    <View style={[styles.track, onCover && styles.onCover, style]} aria-hidden>
      {percent > 0 && <ProgressFill step={Math.round(percent * 100)} total={100} />}
    </View>
  )
}

const useStyles = createStyles(({ dark }) => ({
  track: {
    height: 6,
    borderRadius: 3,
    overflow: 'hidden',
    backgroundColor: dark ? 'rgba(255,255,255,0.15)' : 'rgba(0,0,0,0.1)',
  },
  onCover: { backgroundColor: 'rgba(255,255,255,0.3)' },
}))
