import { Component, type ReactNode, useEffect } from 'react'
import { Pressable, View } from 'react-native'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { hideSplash } from '@/platform/splash'
import { points } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { forgetFailedLoads } from './lazy-screen'

const TITLE: Words = {
  en: 'Something went wrong on this screen',
  zh_cn: '这个页面出错了',
  zh_tw: '這個頁面出錯了',
}
const MESSAGE: Words = {
  en: 'Your record is safe. Go back, or try again.',
  zh_cn: '你的记录没有受影响，可以返回或重试',
  zh_tw: '你的記錄沒有受影響，可以返回或重試',
}
const RETRY: Words = { en: 'Try again', zh_cn: '重试', zh_tw: '重試' }

interface Props {
  children: ReactNode
}

/** Keeps the crash of one screen from taking the app along. */
export class ErrorBoundary extends Component<Props, { failed: boolean }> {
  state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  componentDidCatch(error: Error) {
    console.error('[screen]:', error)
  }

  retry = () => {
    forgetFailedLoads()
    this.setState({ failed: false })
  }

  render() {
    if (!this.state.failed) return this.props.children
    return <ErrorMessage retry={this.retry} />
  }
}

function ErrorMessage({ retry }: { retry: () => void }) {
  const styles = useStyles()
  const t = useText()
  const say = useOwnWords()
  const canGoBack = navigation.isReady() && navigation.canGoBack()
  useEffect(() => {
    // The very first screen may be the one that failed.
    void hideSplash()
  }, [])
  const goBack = () => {
    navigation.goBack()
    // A tab stays mounted after going back, and shall not keep showing the message.
    retry()
  }
  return (
    <View style={styles.page} accessibilityRole="alert" testID="screen-error">
      <Text style={styles.title}>{say(TITLE)}</Text>
      <Text style={styles.message}>{say(MESSAGE)}</Text>
      <View style={styles.actions}>
        {canGoBack && (
          <Pressable
            style={styles.button}
            onPress={goBack}
            accessibilityRole="button"
            testID="screen-error-back"
          >
            <Text style={styles.buttonText}>{t('back')}</Text>
          </Pressable>
        )}
        <Pressable
          style={styles.button}
          onPress={retry}
          accessibilityRole="button"
          testID="screen-error-retry"
        >
          <Text style={styles.buttonText}>{say(RETRY)}</Text>
        </Pressable>
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 24,
    backgroundColor: colors.pageBackground,
  },
  title: { ...fonts.h4, fontWeight: '600', textAlign: 'center' },
  message: { ...fonts.subtitle, color: colors.subText, textAlign: 'center' },
  actions: { flexDirection: 'row', gap: 12, marginTop: 16 },
  button: {
    minHeight: points(44),
    paddingHorizontal: points(24),
    borderRadius: points(22),
    justifyContent: 'center',
    backgroundColor: colors.brand,
  },
  buttonText: { ...fonts.title, color: colors.onBrand },
}))
