import { StyleSheet, View } from 'react-native'
import { Image } from '@/kit/Image'
import { createStyles } from '@/theme/styles'
import { getImageUrl } from '@/utils/images'
import type { ShownWork } from './shown-note'

/** Enough for titles that are printed large on covers. */
const BLUR = 24
/** The blur thins out at the picture's edges, which therefore lie outside. */
const EDGE = 2 * BLUR

/** The work's cover behind the top of the page, dark enough for white texts. */
export function NoteBackdrop({ work, height }: { work: ShownWork; height: number }) {
  const styles = useStyles()
  const { image = '', customImage = '' } = work
  const uri = getImageUrl({ image, customImage })
  return (
    <View style={[styles.backdrop, { height }]} pointerEvents="none" aria-hidden>
      {uri !== '' && (
        <Image source={{ uri }} blurRadius={BLUR} contentPosition="top" style={styles.picture} />
      )}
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
  picture: { position: 'absolute', top: -EDGE, left: -EDGE, right: -EDGE, bottom: -EDGE },
  // White small text on it is legible over a white cover, too.
  veil: { backgroundColor: 'rgba(0,0,0,0.6)' },
}))
