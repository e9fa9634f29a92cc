import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { CommonHeader } from '@/kit/CommonHeader'
import { createStyles } from '@/theme/styles'
import { useParams } from '../useParams'
import { PageError } from './PageError'
import { WebPage } from './WebPage'

/** One page of the web under the app's header. */
export function WebViewScreen() {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  const { url, title } = useParams('WebView')
  return (
    <View style={[styles.screen, { paddingBottom: bottom }]}>
      <CommonHeader title={title} placement="center" />
      {/* Addresses come from outside, and others than these could run code or read files. */}
      {/^https?:\/\/[^/]/i.test(url) ? <WebPage url={url} /> : <PageError />}
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.pageBackground },
}))
