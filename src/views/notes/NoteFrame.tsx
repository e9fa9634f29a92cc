import { useState } from 'react'
import { WebView } from 'react-native-webview'
import { mayLoad } from './frame-request'
import type { FrameBlock } from './note-blocks'

export interface NoteFrameProps {
  source: FrameBlock['source']
  width: number
  height: number
}

/** A page within a note. It is shown as it stands: no script runs and nothing leads out of it. */
export function NoteFrame({ source, width, height }: NoteFrameProps) {
  const [loaded, setLoaded] = useState(false)
  return (
    <WebView
      source={source}
      style={{ flex: 0, height, width }}
      // What the list leaves out would not be refused, but handed to the system to open.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={(request) => mayLoad(request, loaded)}
      // On Android this comes when the page has, on iOS when it sets out and may still be sent on.
      onLoadStart={({ nativeEvent }) => setLoaded(!('navigationType' in nativeEvent))}
      onLoadEnd={() => setLoaded(true)}
      javaScriptEnabled={false}
      javaScriptCanOpenWindowsAutomatically={false}
      domStorageEnabled={false}
      allowFileAccess={false}
      setSupportMultipleWindows={false}
      incognito
    />
  )
}
