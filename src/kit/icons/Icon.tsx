import type { StyleProp, ViewStyle } from 'react-native'
import { Path, Svg } from 'react-native-svg'
import type { IconName } from '@/constants/icon-name'
import paths from '@/constants/icon-paths.json'
import { useTheme } from '@/theme/styles'

export type { IconName }

export const isIconName = (name: string): name is IconName => name in paths

interface IconProps {
  name: IconName
  /** In points. */
  size?: number
  color?: string
  style?: StyleProp<ViewStyle>
}

/** Decoration beside a text or inside a labelled control; it has no spoken label of its own. */
export function Icon({ name, size = 24, color, style }: IconProps) {
  const { colors } = useTheme()
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      style={[KEPT, style]}
      aria-hidden
      pointerEvents="none"
    >
      <Path d={paths[name]} fill={color ?? colors.text} />
    </Svg>
  )
}

/** Beside a long text it keeps its size. */
const KEPT = { flexShrink: 0 }
