import { useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Gradient } from '@/components/Gradient'
import { Image } from '@/components/Image'
import { createStyles, useTheme } from '@/theme/styles'
import { type Covers, getImageUrl, getItemThumbImage } from '@/utils/images'

const SHARE_OF_WINDOW = 0.6

/** The work's cover behind its page: clear in the middle, blurred at the sides, fading into the page. */
export function CoverBackdrop({ image, customImage }: Covers) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { height } = useWindowDimensions()
  const { top } = useSafeAreaInsets()
  return (
    <View
      style={[styles.cover, { height: height * SHARE_OF_WINDOW }]}
      pointerEvents="none"
      aria-hidden
    >
      {(image || customImage) && (
        <>
          <Image
            source={{ uri: getItemThumbImage({ image, customImage }) }}
            blurRadius={24}
            cachePolicy="memory-disk"
            style={styles.fill}
          />
          <Image
            source={{ uri: getImageUrl({ image, customImage, large: true }) }}
            resizeMode="contain"
            style={styles.fill}
          />
        </>
      )}
      <Gradient
        colors={['#000', '#000']}
        fadeIn
        towards="bottom"
        style={[styles.top, { height: top + 64 }]}
      />
      <Gradient
        colors={[colors.pageBackground, colors.pageBackground]}
        fadeIn
        towards="bottom"
        style={styles.bottom}
      />
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  cover: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
  fill: { position: 'absolute', top: 0, left: 0, right: 0, bottom: 0 },
  // Dark at the top edge, where the status bar lies.
  top: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    opacity: 0.45,
    transform: [{ scaleY: -1 }],
  },
  bottom: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 140 },
}))
