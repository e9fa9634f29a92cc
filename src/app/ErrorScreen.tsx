import { Component, type ReactNode, useEffect } from 'react'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'
import { hideSplash } from '@/platform/splash'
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
    <PageMessage
      icon="alert-circle-outline"
      title={say(TITLE)}
      message={say(MESSAGE)}
      testID="screen-error"
    >
      {canGoBack && (
        <Button kind="secondary" title={t('back')} onPress={goBack} testID="screen-error-back" />
      )}
      <Button title={say(RETRY)} onPress={retry} testID="screen-error-retry" />
    </PageMessage>
  )
}
