import { StatusBar } from 'expo-status-bar'
import { useTheme } from '@/theme/styles'

interface CommonStatusBarProps {
  /** The colour of its text, where the page behind it does not follow the theme. */
  content?: 'light' | 'dark'
}

/** The status bar lies over the page; its text is legible on the theme's ground. */
export function CommonStatusBar({ content }: CommonStatusBarProps) {
  const { dark } = useTheme()
  return <StatusBar style={content ?? (dark ? 'light' : 'dark')} animated />
}
