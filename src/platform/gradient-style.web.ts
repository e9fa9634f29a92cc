import type { ViewStyle } from 'react-native'

export const gradientStyle = (gradient: string): ViewStyle =>
  ({ backgroundImage: gradient }) as ViewStyle
