import type { Ref } from 'react'
import { Text as NativeText, type TextProps } from 'react-native'
import { useTheme } from '@/theme/styles'

/** The app's text: in the theme's colour and the user's font; the app has a font scale of its own. */
export function Text({ style, ...props }: TextProps & { ref?: Ref<NativeText> }) {
  const { colors, fonts } = useTheme()
  return (
    <NativeText
      allowFontScaling={false}
      {...props}
      style={[LEFT, { color: colors.text }, fonts.title, style]}
    />
  )
}

/** Titles that read from the right would stand far from their cover. */
const LEFT = { textAlign: 'left' } as const
