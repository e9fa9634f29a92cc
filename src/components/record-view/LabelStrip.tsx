import { useState } from 'react'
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

/** The labels of a work in one line that scrolls sideways. */
export function LabelStrip({ labels, ground }: Props) {
  const styles = useStyles()
  const [room, setRoom] = useState(0)
  const [length, setLength] = useState(0)
  return (
    <View style={styles.strip}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        bounces={false}
        contentContainerStyle={styles.labels}
        onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}
        onContentSizeChange={setLength}
      >
        {labels.map((label) => (
          <LabelPill key={label.id} label={label} />
        ))}
      </ScrollView>
      {length > room + 1 && <Gradient colors={[ground, ground]} fadeIn style={styles.fade} />}
    </View>
  )
}

const useStyles = createStyles(() => ({
  strip: { flexShrink: 1 },
  labels: { alignItems: 'center', gap: 4 },
  fade: { position: 'absolute', top: 0, bottom: 0, right: 0, width: points(20) },
}))
