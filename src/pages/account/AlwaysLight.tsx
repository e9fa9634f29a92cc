import { useIsFocused } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { ThemeContext, useTheme } from '@/theme/styles'
import { inLight } from '@/theme/theme'

/** For pages that do not follow the user's choice of light or dark, but do follow that of the font. */
export function AlwaysLight({ children }: { children: ReactNode }) {
  const theme = useTheme()
  // A page that lies over this one has a ground of its own.
  const onTop = useIsFocused()
  return (
    <ThemeContext value={inLight(theme)}>
      {onTop && <CommonStatusBar />}
      <View style={STYLE}>{children}</View>
    </ThemeContext>
  )
}

/** The browser draws its own parts, such as the ring around what has the focus, to match. */
const STYLE: object = { flex: 1, colorScheme: 'light' }
