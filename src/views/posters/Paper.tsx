import type { ReactNode } from 'react'
import { ThemeContext, useTheme } from '@/theme/styles'
import { inLight } from '@/theme/theme'

/** Cards are printed on light paper: what stands on one is drawn as in the light theme. */
export function Paper({ children }: { children: ReactNode }) {
  const theme = useTheme()
  return <ThemeContext value={inLight(theme)}>{children}</ThemeContext>
}
