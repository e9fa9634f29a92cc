import { useAtomValue } from 'jotai'
import { type ReactNode, useEffect, useState } from 'react'
import { useColorScheme } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { i18n } from '@/i18n/i18n'
import { LANGUAGE_TAGS, languageOfMode } from '@/i18n/locale'
import { dressPage } from '@/platform/page'
import { isSecurePage } from '@/platform/secure-page'
import { userSettingAtom } from '@/state/user-setting'
import { ThemeContext } from '@/theme/styles'
import { getTheme } from '@/theme/theme'
import { useLetterFactor } from '@/theme/useLetterFactor'
import { AppShell } from './AppShell'
import { ErrorBoundary } from './ErrorScreen'
import { InsecureScreen } from './InsecureScreen'
import { prepare } from './prepare'
import { RecordProvider } from './RecordProvider'

const APP = (
  <ErrorBoundary>
    {isSecurePage ? (
      <RecordProvider>
        {/* The record stays open when the shell starts anew. */}
        <ErrorBoundary>
          <AppShell />
        </ErrorBoundary>
      </RecordProvider>
    ) : (
      <InsecureScreen />
    )}
  </ErrorBoundary>
)

/** The root: waits for what the first screen needs, and keeps language and looks as the user set them. */
export function RootScreen({ shell = APP }: { shell?: ReactNode }) {
  const {
    languageMode,
    appearanceMode,
    fontScale = 1,
    fontFamily = '',
  } = useAtomValue(userSettingAtom)
  const factor = useLetterFactor()
  const theme = getTheme(appearanceMode, useColorScheme(), { fontScale, fontFamily, factor })
  const language = languageOfMode(languageMode)
  const [prepared, setPrepared] = useState(false)

  useEffect(() => {
    void prepare().then(() => setPrepared(true))
  }, [])

  useEffect(() => {
    // Before that the stored choice is not known.
    if (prepared && i18n.language !== language) void i18n.changeLanguage(language)
  }, [prepared, language])

  useEffect(() => {
    dressPage(LANGUAGE_TAGS[language], theme.colors.pageBackground, theme.dark)
  }, [theme, language])

  if (!prepared) return null
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <SafeAreaProvider>
        <ThemeContext value={theme}>{shell}</ThemeContext>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  )
}
