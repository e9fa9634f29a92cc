import { ScrollView, View } from 'react-native'
import { Gradient } from '@/components/Gradient'
import { points } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import { LabelPill } from './LabelPill'

interface Props {
  labels: readonly LabelRef[]
  /** The colour behind the strip, into which its end fades. */
  ground: string
}

/**
 * The labels of a work in one line that scrolls sideways. Its end lies in the page's margin and is
 * clear unless labels go on there, so that nothing needs to be measured.
 */
export function LabelStrip({ labels, ground }: Props) {
  const styles = useStyles()
  return (
    <View style={styles.strip}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        bounces={false}
        contentContainerStyle={styles.labels}
      >
        {labels.map((label) => (
          <LabelPill key={label.id} label={label} />
        ))}
      </ScrollView>
      <Gradient colors={[ground, ground]} fadeIn style={styles.fade} />
    </View>
  )
}

const MARGIN = 16

const useStyles = createStyles(() => ({
  strip: { flexShrink: 1, marginRight: points(-MARGIN) },
  labels: { alignItems: 'center', gap: 4, paddingRight: points(MARGIN) },
  fade: { position: 'absolute', top: 0, bottom: 0, right: 0, width: points(MARGIN) },
}))
