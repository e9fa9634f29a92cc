import { useAtomValue } from 'jotai'
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useLanguage, useText } from '@/i18n/i18n'
import { LANGUAGE_TAGS } from '@/i18n/locale'
import { Text } from '@/kit/Text'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { showMsg } from '@/utils/toast'
import { createBridge, type EditorHandle } from './bridge'
import { giveFont } from './give-font'
import { PageFrame, type PostToPage } from './PageFrame'

export interface EditorValue {
  /** HTML that the page is to show; an empty one changes nothing. */
  value: string
  /** The page has come. */
  onLoad?: () => void
  /** Told what is in the page, soon after each change. */
  onWrite?: (html: string) => void
}

/** The editor's page, with the bridge to it as its handle. */
export function EditorWebViewProxy({
  ref,
  value,
  onLoad,
  onWrite,
}: EditorValue & { ref: Ref<EditorHandle> }) {
  const styles = useStyles()
  const { dark } = useTheme()
  const t = useText()
  const language = useLanguage()
  const post = useRef<PostToPage>(null)
  const given = useRef('')
  const written = useRef('')
  const [loading, setLoading] = useState(true)
  // Counted, because a web view that ran out of memory begins anew.
  const [ready, setReady] = useState(0)
  const [bridge] = useState(() =>
    createBridge({
      post: (text) => post.current?.(text) ?? false,
      onReady: () => setReady((times) => times + 1),
    }),
  )
  useImperativeHandle(ref, () => bridge.handle, [bridge])
  useEffect(() => () => bridge.close(), [bridge])

  const hint = t('feed_input_placeholder')
  const { fontFamily: font } = useAtomValue(userSettingAtom)
  useEffect(() => {
    const look = { dark, language: LANGUAGE_TAGS[language], hint, font }
    if (ready) void bridge.handle.trigger('dress', look)
  }, [ready, bridge, dark, language, hint, font])

  useEffect(() => {
    if (!ready || !font) return
    const stopper = new AbortController()
    giveFont(bridge.handle, font, stopper.signal).catch((error: unknown) => {
      console.warn('[font]:', error)
    })
    return () => stopper.abort()
  }, [ready, bridge, font])

  const keep = useEffectEvent((html: string) => {
    written.current = html
    onWrite?.(html)
  })
  useEffect(() => {
    const id = bridge.handle.addListener((event) => {
      if (event.type === 'content') keep(event.payload)
    })
    return () => bridge.handle.removeListener(id)
  }, [bridge])

  const give = useEffectEvent(async () => {
    // A page that begins anew gets back what was written in it.
    const html = value === given.current ? written.current : value
    if (!html) return
    try {
      await bridge.handle.trigger('setContent', html)
      given.current = value
      written.current = html
    } catch (error) {
      console.error('Failed to set editor content:', error)
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new value is given
  useEffect(() => {
    if (ready) void give()
  }, [ready, value])

  const loaded = () => {
    setLoading(false)
    try {
      onLoad?.()
    } catch (error) {
      console.error('Error in onLoad callback:', error)
    }
  }
  const failed = (description: string) => {
    setLoading(false)
    showMsg(`WebView error: ${description || 'Unknown WebView error'}`)
  }
  return (
    <>
      <PageFrame
        ref={post}
        title={hint}
        onMessage={bridge.receive}
        onLoad={loaded}
        onError={failed}
      />
      {loading && (
        <View style={styles.cover}>
          <Text>{t('loading')}</Text>
        </View>
      )}
    </>
  )
}

const useStyles = createStyles(({ colors, dark }) => ({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: dark ? colors.card : '#fff',
  },
}))
