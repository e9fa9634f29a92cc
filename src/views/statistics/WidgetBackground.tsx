import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { useFailure } from '@/kit/useFailure'
import type { WidgetBackgroundLook } from './widget-look'

interface WidgetBackgroundProps {
  background: WidgetBackgroundLook
  /** Texts at the top: a picture is darker behind them. */
  showHeader?: boolean
  /** Darkens the whole picture. */
  dimImage?: boolean
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** A box with the picture or the colours that the user chose for the widgets. */
export function WidgetBackground({
  background: { widgetBgImage, widgetBgColors },
  showHeader = true,
  dimImage = false,
  style,
  children,
}: WidgetBackgroundProps) {
  const [broken, onError] = useFailure(widgetBgImage)
  return (
    <View style={[styles.box, style]}>
      <Gradient colors={widgetBgColors} towards="bottom" style={StyleSheet.absoluteFill} />
      {widgetBgImage !== '' && !broken && (
        <View style={StyleSheet.absoluteFill} pointerEvents="none">
          <Image
            source={{ uri: widgetBgImage }}
            style={[StyleSheet.absoluteFill, styles.picture]}
            onError={onError}
          />
          {dimImage && <View style={[StyleSheet.absoluteFill, styles.dim]} />}
          {showHeader && (
            <Gradient
              colors={SHADE}
              opacities={[0.6, 0.5, 0]}
              locations={[0, 0.45, 1]}
              towards="bottom"
              style={styles.shade}
            />
          )}
        </View>
      )}
      {children}
    </View>
  )
}

/** Texts are readable in it on a white picture too. */
const SHADE = ['#000000', '#000000', '#000000']

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  // The colours below are seen until the picture is there.
  picture: { backgroundColor: 'transparent' },
  dim: { backgroundColor: 'rgba(0, 0, 0, 0.28)' },
  shade: { position: 'absolute', top: 0, left: 0, right: 0, height: 80 },
})
