import { StyleSheet, View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { getImageUrl } from '@/utils/images'
import { BlurredPicture } from '@/views/BlurredPicture'
import type { ShownWork } from './shown-note'

/** The work's cover behind the top of the page, dark enough for white texts. */
export function NoteBackdrop({ work, height }: { work: ShownWork; height: number }) {
  const styles = useStyles()
  const { image = '', customImage = '' } = work
  const uri = getImageUrl({ image, customImage })
  return (
    <View style={[styles.backdrop, { height }]} pointerEvents="none" aria-hidden>
      {uri !== '' && <BlurredPicture uri={uri} contentPosition="top" />}
      <View style={[StyleSheet.absoluteFill, styles.veil]} />
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  backdrop: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    overflow: 'hidden',
    backgroundColor: colors.brand,
  },
  // White small text on it is legible over a white cover, too.
  veil: { backgroundColor: 'rgba(0,0,0,0.6)' },
}))
