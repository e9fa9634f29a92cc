import type { ReactNode } from 'react'
import { ThemeContext, useTheme } from '@/theme/styles'
import { withFirstLetters } from '@/theme/theme'

/** A card keeps its width in a window that changes, and so its letters. */
export function CardLetters({ children }: { children: ReactNode }) {
  const theme = useTheme()
  return <ThemeContext value={withFirstLetters(theme)}>{children}</ThemeContext>
}
