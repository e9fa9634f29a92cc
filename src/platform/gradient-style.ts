import type { ViewStyle } from 'react-native'

/** Fills a box with a gradient as style sheets write it, such as "linear-gradient(#000, #fff)". */
export const gradientStyle = (gradient: string): ViewStyle => ({
  experimental_backgroundImage: gradient,
})
