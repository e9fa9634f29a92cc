import { View } from 'react-native'
import { Gradient } from '@/kit/Gradient'
import { createStyles } from '@/theme/styles'
import { progressGradient } from './progress'

/** The filled part of a progress bar; it fills the height of its track. */
export function ProgressFill({ step, total }: { step: number; total: number }) {
  const styles = useStyles()
  const { width, colors, locations } = progressGradient(step, total)
  return (
    <View style={[styles.fill, { width }]}>
      <Gradient colors={colors} locations={locations} style={styles.colors} />
    </View>
  )
}

const useStyles = createStyles(() => ({
  fill: { height: '100%', borderRadius: 16, overflow: 'hidden' },
  colors: { flex: 1 },
}))
