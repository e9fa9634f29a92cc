/*
 * Paints a band 400 points high behind the top of a page, all from one avatar value. The order of
 * the layers matters: flat colour, blurred picture, veil, and last a gradient over the lower half
 * that ends in the page's own background, so no edge shows where the band stops.
 */
import { StyleSheet, View } from 'react-native'
import { Defs, LinearGradient, Rect, Stop, Svg } from 'react-native-svg'
import { useAvatar } from '@/kit/UserAvatar'
import { createStyles, useTheme } from '@/theme/styles'
import { BlurredPicture } from '@/views/BlurredPicture'

/** The avatar's picture or colour behind the top of the page, fading into the page below. */
export function Backdrop({ avatar }: { avatar: string }) {
  const styles = useStyles()
  const { colors } = useTheme()
  // The colour is painted in any case and the picture only when its address is not empty. A failed
  // load is reported back to the hook that supplied the address.
  const { color, picture, onError } = useAvatar(avatar)
  return (
    <View style={[styles.backdrop, { backgroundColor: color }]} aria-hidden>
      {picture !== '' && <BlurredPicture uri={picture} onError={onError} />}
      <View style={[StyleSheet.absoluteFill, styles.veil]} />
      <Svg width="100%" height="50%" style={styles.fade}>
        <Defs>
          <LinearGradient id="person-fade" x1={0} y1={0} x2={0} y2={1}>
            <Stop offset={0} stopColor={colors.background} stopOpacity={0} />
            <Stop offset={1} stopColor={colors.background} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill="url(#person-fade)" />
      </Svg>
    </View>
  )
}

/**
 * At an opacity of 0.6 the veil lets 40 percent of the picture or colour through.
 */
const useStyles = createStyles(({ dark }) => ({
  backdrop: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: 400,
    overflow: 'hidden',
  },
  // Text in the theme's colour stays legible on it, whatever the picture.
  veil: { backgroundColor: dark ? 'rgba(0,0,0,0.6)' : 'rgba(255,255,255,0.6)' },
  fade: { position: 'absolute', bottom: 0 },
}))
