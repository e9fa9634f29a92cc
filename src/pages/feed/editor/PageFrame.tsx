import { type Ref, useImperativeHandle, useRef, useState } from 'react'
import { WebView } from 'react-native-webview'
import { useTheme } from '@/theme/styles'
import { useEditorPage } from './useEditorPage'

/** Hands a text to the page; false while it can take none. */
export type PostToPage = (text: string) => boolean

export interface PageFrameProps {
  ref: Ref<PostToPage>
  onMessage: (data: unknown) => void
  onLoad: () => void
  onError: (description: string) => void
  /** What a screen reader calls it. */
  title: string
}

const PAGE = 'about:blank'
const MARK_DARK = "document.documentElement.classList.add('dark'); true"

/** The editor's page in a web view that can reach neither files nor other pages. */
export function PageFrame({ ref, onMessage, onLoad, onError }: PageFrameProps) {
  const { dark, colors } = useTheme()
  const view = useRef<WebView>(null)
  const html = useEditorPage(onError)
  const [life, setLife] = useState(0)
  useImperativeHandle(ref, () => (text) => {
    view.current?.postMessage(text)
    return view.current !== null
  })
  const begin = () => setLife(life + 1)
  if (!html) return null
  return (
    <WebView
      key={life}
      ref={view}
      source={{ html, baseUrl: PAGE }}
      style={{ backgroundColor: dark ? colors.background : '#fff' }}
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={({ url }) => url === PAGE}
      injectedJavaScriptBeforeContentLoaded={dark ? MARK_DARK : undefined}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      onLoad={onLoad}
      onError={({ nativeEvent }) => onError(nativeEvent.description)}
      // The system ends a page when memory is short. It has no address from which to load it again.
      onContentProcessDidTerminate={begin}
      onRenderProcessGone={begin}
      allowFileAccess={false}
      domStorageEnabled={false}
      cacheEnabled={false}
      cacheMode="LOAD_NO_CACHE"
      setSupportMultipleWindows={false}
      scrollEnabled={false}
      bounces={false}
      overScrollMode="never"
      showsVerticalScrollIndicator={false}
      keyboardDisplayRequiresUserAction={false}
      hideKeyboardAccessoryView
      androidLayerType="software"
      testID="note-editor"
    />
  )
}
