import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { editorPageAddress } from '@/platform/editor-page'
import { userSettingAtom } from '@/state/user-setting'
import { useTheme } from '@/theme/styles'
import { readFontData } from '@/utils/fonts/font-use'
import type { PageFrameProps } from './PageFrame'

/** The editor's page in a frame that has no part in the app's site. */
export function PageFrame({ ref, onMessage, onLoad, title }: PageFrameProps) {
  const { dark } = useTheme()
  const frame = useRef<HTMLIFrameElement>(null)
  // Another address would load the page anew; later changes of the theme reach it as messages.
  const [address] = useState(() => (dark ? `${editorPageAddress}#dark` : editorPageAddress))
  const receive = useEffectEvent(onMessage)
  useEffect(() => {
    const listen = ({ source, data }: MessageEvent) => {
      if (source && source === frame.current?.contentWindow) receive(data)
    }
    window.addEventListener('message', listen)
    return () => window.removeEventListener('message', listen)
  }, [])
  useImperativeHandle(ref, () => (text) => {
    const page = frame.current?.contentWindow
    // A frame without a site of its own cannot be named as the receiver.
    page?.postMessage(text, '*')
    return Boolean(page)
  })
  const { fontFamily: family = '' } = useAtomValue(userSettingAtom)
  const [loaded, setLoaded] = useState(false)
  useEffect(() => {
    const giveFont = async () => {
      const bytes = await readFontData(family)
      if (bytes) frame.current?.contentWindow?.postMessage({ family, bytes }, '*', [bytes])
    }
    if (loaded) giveFont().catch((error: unknown) => console.warn('[font]:', error))
  }, [loaded, family])
  const load = () => {
    onLoad()
    setLoaded(true)
  }
  return (
    <iframe
      ref={frame}
      title={title}
      src={address}
      sandbox="allow-scripts"
      referrerPolicy="no-referrer"
      onLoad={load}
      style={{ border: 0, width: '100%', height: '100%', display: 'block' }}
      data-testid="note-editor"
    />
  )
}
