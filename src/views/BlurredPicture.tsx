import { Image } from '@/kit/Image'
import { createStyles } from '@/theme/styles'

const BLUR = 24
/** What a blurred picture loses of its colour around it. */
const EDGE = 2 * BLUR

/** A blurred cover that fills the box around it, which must cut off what lies outside. */
export function BlurredCover({ uri }: { uri: string }) {
  const styles = useStyles()
  return (
    <Image source={{ uri }} blurRadius={BLUR} cachePolicy="memory-disk" style={styles.picture} />
  )
}

const useStyles = createStyles(() => ({
  picture: { position: 'absolute', top: -EDGE, left: -EDGE, right: -EDGE, bottom: -EDGE },
}))
