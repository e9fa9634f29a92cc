import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { px } from './units'

interface BrandProps {
  style: StyleProp<ViewStyle>
  nameStyle: StyleProp<TextStyle>
  latinStyle: StyleProp<TextStyle>
  children?: ReactNode
}

/** The name of the app, as it stands in the corner of a card. */
export const Brand = ({ style, nameStyle, latinStyle, children }: BrandProps) => (
  <View style={[styles.brand, style]}>
    <Text style={nameStyle}>Nomra</Text>
    <Text style={[styles.latin, latinStyle]}>NOMRA</Text>
    {children}
  </View>
)

const styles = StyleSheet.create({
  brand: { alignItems: 'center' },
  latin: { fontFamily: PLATFORM_FAMILY, fontSize: px(7) },
})
