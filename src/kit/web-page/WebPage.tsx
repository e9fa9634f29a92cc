import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { WebView } from 'react-native-webview'
import { Loading } from '@/kit/Loading'
import { onBack } from '@/platform/back'
import { openLink } from '@/platform/links'
import { overHttps } from '@/platform/over-https'
import { useTheme } from '@/theme/styles'
import { PageError } from './PageError'

export interface WebPageProps {
  url: string
}

const isPage = (url: string): boolean => /^(https?|about):/i.test(url)

/** A page of the web that fills its place. Links to other apps leave through the system. */
export function WebPage({ url }: WebPageProps) {
  const { colors } = useTheme()
  const view = useRef<WebView>(null)
  const [canGoBack, setCanGoBack] = useState(false)

  useEffect(() => {
    if (!canGoBack) return
    return onBack(() => {
      view.current?.goBack()
      return true
    })
  }, [canGoBack])

  return (
    <WebView
      ref={view}
      source={{ uri: overHttps(url) }}
      style={{ backgroundColor: colors.pageBackground }}
      // By itself it would first ask whether there is such an app, and phones deny all that are not declared.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={({ url: next }) => {
        if (!isPage(next)) void openLink(next)
        return isPage(next)
      }}
      onNavigationStateChange={(state) => setCanGoBack(state.canGoBack)}
      allowsBackForwardNavigationGestures
      startInLoadingState
      renderLoading={() => (
        <View style={StyleSheet.absoluteFill}>
          <Loading />
        </View>
      )}
      renderError={() => <PageError retry={() => view.current?.reload()} />}
    />
  )
}
