import { BlurView } from 'expo-blur'
import { GlassView, isGlassEffectAPIAvailable, isLiquidGlassAvailable } from 'expo-glass-effect'
import type { ComponentType } from 'react'
import { StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native'
import { device } from '@/platform/device'
import { useTheme } from '@/theme/styles'

interface SurfaceProps extends ViewProps {
  dark: boolean
  /** Gives way under the finger, where the system's glass does so. */
  interactive?: boolean
}

export interface Glass {
  /** Without it the page shines through unsoftened, and a gradient over it helps. */
  hasBlur: boolean
  Surface: ComponentType<SurfaceProps>
  surfaceProps: { dark: boolean }
  surfaceStyle: ViewStyle
}

const SystemGlass = ({ dark, interactive, ...props }: SurfaceProps) => (
  <GlassView {...props} colorScheme={dark ? 'dark' : 'light'} isInteractive={interactive} />
)

const Blur = ({ dark, interactive: _, ...props }: SurfaceProps) => (
  <BlurView
    {...props}
    tint={dark ? 'systemThickMaterialDark' : 'systemThickMaterialLight'}
    intensity={100}
  />
)

const Plain = ({ dark: _dark, interactive: _, ...props }: SurfaceProps) => <View {...props} />

const hasSystemGlass = isLiquidGlassAvailable() && isGlassEffectAPIAvailable()
const hasBlur = hasSystemGlass || device.os !== 'android'
const Surface = hasSystemGlass ? SystemGlass : hasBlur ? Blur : Plain

/** The look of bars that float over a page: the best that the device has. */
export function useGlassSurface(borderRadius: number, opacity = 1): Glass {
  const { dark } = useTheme()
  const line: ViewStyle = {
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: dark ? 'rgba(255,255,255,0.14)' : 'rgba(20,30,50,0.08)',
  }
  const ground: ViewStyle = {
    backgroundColor: dark ? `rgba(44,44,44,${opacity})` : `rgba(255,255,255,${opacity})`,
  }
  return {
    hasBlur,
    Surface,
    surfaceProps: { dark },
    surfaceStyle: {
      borderRadius,
      overflow: 'hidden',
      ...(!hasSystemGlass && line),
      ...(!hasBlur && ground),
    },
  }
}

interface GlassLayerProps {
  glass: Glass
  interactive?: boolean
}

/** Fills its parent with the surface; it stands before the parent's content. */
export function GlassLayer({ glass, interactive }: GlassLayerProps) {
  const { Surface, surfaceProps, surfaceStyle } = glass
  return (
    <Surface
      {...surfaceProps}
      interactive={interactive}
      style={[styles.layer, surfaceStyle]}
      pointerEvents="none"
    />
  )
}

const styles = StyleSheet.create({
  // Browsers would draw it over an icon that follows.
  layer: { ...StyleSheet.absoluteFill, zIndex: -1 },
})
