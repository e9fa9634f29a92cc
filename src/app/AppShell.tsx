import { NavigationContainer, type Theme as NavigationTheme } from '@react-navigation/native'
import { useEffect, useMemo, useRef } from 'react'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { OverlayHost } from '@/kit/overlays/OverlayHost'
import type { FetchDetail } from '@/pages/preview/ItemDetailContent'
import { ItemDetailView } from '@/pages/preview/ItemDetailView'
import { onBack } from '@/platform/back'
import { initialLink, onLink } from '@/platform/links'
import { hideSplash, splashGone } from '@/platform/splash'
import { setSignInRefusalListener } from '@/services/client'
import { useTheme } from '@/theme/styles'
import type { Theme } from '@/theme/theme'
import { navigation, outerRoute, showTab } from '@/utils/navigation'
import { ArrivingScreens } from './ArrivingScreens'
import { readLink } from './links'
import { loadAhead } from './load-ahead'
import { OuterStack } from './navigators'
import { PolicyGate } from './PolicyGate'
import { tellSignInEnded } from './sign-in-ended'

/** The first screen has the connection for itself until then. */
const PRELOAD_AFTER_MS = 1500

const fetchDetail: FetchDetail = async (item) =>
  (await import('./later-screens')).searchDetail(item)

const SIGN_IN_ROUTES = ['SignIn', 'Register', 'ForgotPassword', 'EmailResetPassword']

function followLink(text: string): void {
  const link = readLink(text)
  if (link?.kind === 'calendar' && !SIGN_IN_ROUTES.includes(outerRoute() ?? '')) {
    showTab('Calendar')
  }
  if (link?.kind === 'share') {
    const note = { screen: 'FeedInput', params: { value: link.value }, initial: false } as const
    navigation.navigate('App', note, { pop: true })
  }
}

const navigationTheme = ({ dark, colors }: Theme): NavigationTheme => ({
  dark,
  colors: {
    primary: colors.brand,
    background: colors.pageBackground,
    card: colors.card,
    text: colors.text,
    border: colors.border,
    notification: colors.danger,
  },
  fonts: {
    regular: { fontFamily: 'System', fontWeight: '400' },
    medium: { fontFamily: 'System', fontWeight: '500' },
    bold: { fontFamily: 'System', fontWeight: '600' },
    heavy: { fontFamily: 'System', fontWeight: '700' },
  },
})

/** Everything that lives as long as the app: the navigation, the overlays, the links. */
export function AppShell() {
  const theme = useTheme()
  const looks = useMemo(() => navigationTheme(theme), [theme])
  const ready = useRef(false)
  const waitingLink = useRef<string | null>(null)

  useEffect(() => {
    const take = (link: string | null) => {
      if (link === null) return
      if (ready.current) followLink(link)
      else waitingLink.current = link
    }
    void initialLink().then(take)
    return onLink(take)
  }, [])

  useEffect(() => {
    const load = () =>
      loadAhead().catch(() => {
        // Whoever opens one of them is told, and can try again.
      })
    void splashGone.then(() => setTimeout(load, PRELOAD_AFTER_MS))
  }, [])

  useEffect(() => {
    setSignInRefusalListener(tellSignInEnded)
    return () => setSignInRefusalListener(null)
  }, [])

  useEffect(
    () =>
      onBack(() => {
        if (!navigation.isReady() || !navigation.canGoBack()) return false
        navigation.goBack()
        return true
      }),
    [],
  )

  const start = () => {
    ready.current = true
    if (waitingLink.current !== null) followLink(waitingLink.current)
    waitingLink.current = null
    void hideSplash()
  }

  return (
    <OverlayHost>
      <CommonStatusBar />
      <PolicyGate>
        <NavigationContainer
          ref={navigation}
          theme={looks}
          onReady={start}
          // Else the browser's tab would bear the routes' names.
          documentTitle={{
            formatter: (options) => (options?.title ? `${options.title} – Nomra` : 'Nomra'),
          }}
        >
          <ArrivingScreens>
            <OuterStack />
          </ArrivingScreens>
          <ItemDetailView fetchDetail={fetchDetail} />
        </NavigationContainer>
      </PolicyGate>
    </OverlayHost>
  )
}
