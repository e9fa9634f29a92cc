/*
 * Sets the two spellings of the name one above the other, with the caller's children beneath them.
 * Where a default style exists, the caller's comes after it and wins.
 */
import type { ReactNode } from 'react'
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { createCardStyles } from './card-styles'

interface BrandProps {
  style: StyleProp<ViewStyle>
  nameStyle: StyleProp<TextStyle>
  latinStyle: StyleProp<TextStyle>
  children?: ReactNode
}

/** The name of the app, as it stands in the corner of a card. */
export function Brand({ style, nameStyle, latinStyle, children }: BrandProps) {
  const styles = useStyles()
  return (
    <View style={[styles.brand, style]}>
      <Text style={nameStyle}>Nomra</Text>
      <Text style={[styles.latin, latinStyle]}>NOMRA</Text>
      {children}
    </View>
  )
}

/**
 * A card may override these: one whose latinStyle gives fontSize 8 gets 8, not 7.
 */
const useStyles = createCardStyles(() => ({
  brand: { alignItems: 'center' },
  latin: { fontFamily: PLATFORM_FAMILY, fontSize: 7 },
}))
