import { useState } from 'react'
import { WebView } from 'react-native-webview'
import type { FrameBlock } from './note-blocks'
import { useNoteLook } from './note-look'

export type NoteFrameProps = Omit<FrameBlock, 'tag'>

const isPage = (url: string): boolean => /^(https?|about):/.test(url)

/** A page within a note. It is shown as it stands: no script runs and nothing leads out of it. */
export function NoteFrame({ source, width, height }: NoteFrameProps) {
  const look = useNoteLook()
  const [loaded, setLoaded] = useState(false)
  return (
    <WebView
      source={source}
      style={{ flex: 0, height, width: Math.min(width ?? look.width, look.width) }}
      originWhitelist={['http://*', 'https://*', 'about:*']}
      // The page may send on to where it has moved, but links in it lead nowhere.
      onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
        !isTopFrame || (!loaded && isPage(url))
      }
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
