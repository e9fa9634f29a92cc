import { useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { getImageUrl, getItemThumbImage } from '@/utils/images'
import { getIconByMode } from '@/utils/item-types'
import { clamp } from '@/utils/numbers'
import { BlurredPicture } from '@/views/BlurredPicture'

type Props = Pick<UserItem, 'image' | 'customImage' | 'type'>

const SHARE_OF_WINDOW = 0.6
/** How much higher than wide posters and books are. */
const UPRIGHT = 1.5
/** How much higher than its place the cover may be: enough for short phones, not for tablets. */
const MOST_HIDDEN = 1.45

/**
 * The work's cover behind its page: clear in the middle, blurred at the sides, fading into the page.
 * A work without one shows the sign of its type.
 */
export function CoverBackdrop({ image, customImage, type }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { width, height } = useWindowDimensions()
  const { top } = useSafeAreaInsets()
  const shown = height * SHARE_OF_WINDOW
  // As wide as the window where it is upright; what does not fit lies below, where the fade is.
  const coverHeight = clamp(width * UPRIGHT, shown, shown * MOST_HIDDEN)
  return (
    <View style={[styles.cover, { height: shown }]} pointerEvents="none" aria-hidden>
      {image || customImage ? (
        <>
          <BlurredPicture uri={getItemThumbImage({ image, customImage })} />
          <Image
            source={{ uri: getImageUrl({ image, customImage, large: true }) }}
            resizeMode="contain"
            contentPosition="top"
            style={[styles.large, { height: coverHeight }]}
          />
        </>
      ) : (
        <View style={styles.sign}>
          <Icon name={getIconByMode(type)} size={96} color="rgba(255,255,255,0.5)" />
        </View>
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
  large: { position: 'absolute', top: 0, left: 0, right: 0 },
  sign: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.brand },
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
