import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Screen } from '../Screen'
import { useParams } from '../useParams'
import { PageError } from './PageError'
import { WebPage } from './WebPage'

/** One page of the web under the app's header. */
export function WebViewScreen() {
  const { bottom } = useSafeAreaInsets()
  const { url, title } = useParams('WebView')
  return (
    <Screen title={title} placement="center">
      <View style={{ flex: 1, paddingBottom: bottom }}>
        {/* Addresses come from outside, and others than these could run code or read files. */}
        {/^https?:\/\/[^/]/i.test(url) ? <WebPage url={url} /> : <PageError />}
      </View>
    </Screen>
  )
}
