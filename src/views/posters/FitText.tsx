import type { TextProps } from 'react-native'
import { Text } from '@/kit/Text'

interface FitTextProps extends TextProps {
  numberOfLines: number
  /** The smallest size, as a share of the style's. */
  minimumFontScale: number
}

/** Text that shrinks until it fits into its lines; what is still too long is cut. */
export function FitText(props: FitTextProps) {
  return <Text adjustsFontSizeToFit {...props} />
}
