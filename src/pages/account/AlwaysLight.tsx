import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { userSettingAtom } from '@/state/user-setting'
import { ThemeContext } from '@/theme/styles'
import { getTheme } from '@/theme/theme'

const LIGHT = 0

/** For pages that do not follow the user's choice of light or dark, but do follow that of the font. */
export function AlwaysLight({ children }: { children: ReactNode }) {
  const { fontScale = 1, fontFamily = '' } = useAtomValue(userSettingAtom)
  // A page that lies over this one has a ground of its own.
  const onTop = useIsFocused()
  return (
    <ThemeContext value={getTheme(LIGHT, null, { fontScale, fontFamily })}>
      {onTop && <CommonStatusBar />}
      <View style={STYLE}>{children}</View>
    </ThemeContext>
  )
}

/** The browser draws its own parts, such as the ring around what has the focus, to match. */
const STYLE: object = { flex: 1, colorScheme: 'light' }
