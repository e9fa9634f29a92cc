import { type StyleProp, View, type ViewStyle } from 'react-native'
import { createStyles } from '@/theme/styles'
import { getImageUrl } from '@/utils/images'
import { BlurredPicture } from '@/views/BlurredPicture'

/** The darkened cover behind the head of a list. */
export function HeadGround({ cover, style }: { cover: string; style: StyleProp<ViewStyle> }) {
  const styles = useStyles()
  return (
    <View style={[styles.ground, style]} pointerEvents="none" aria-hidden>
      <BlurredPicture uri={getImageUrl({ image: cover })} />
      <View style={styles.shade} />
    </View>
  )
}

const useStyles = createStyles(() => ({
  ground: { position: 'absolute', left: 0, right: 0, overflow: 'hidden', backgroundColor: '#444' },
  shade: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    bottom: 0,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
}))
