import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { userSettingAtom } from '@/state/user-setting'
import { ThemeContext } from '@/theme/styles'
import { getTheme } from '@/theme/theme'
import { CommonStatusBar } from './CommonStatusBar'

const LIGHT = 0

/** For pages that do not follow the user's choice of light or dark, but do follow that of the font. */
export function AlwaysLight({ children }: { children: ReactNode }) {
  const { fontScale = 1, fontFamily = '' } = useAtomValue(userSettingAtom)
  return (
    <ThemeContext value={getTheme(LIGHT, null, { fontScale, fontFamily })}>
      <CommonStatusBar />
      {children}
    </ThemeContext>
  )
}
