import { Component, type ReactNode, useEffect } from 'react'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'
import { hideSplash } from '@/platform/splash'
import { navigation } from '@/utils/navigation'
import { forgetFailedLoads } from './lazy-screen'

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
      title={t('screen_error_title')}
      message={t('screen_error_message')}
      testID="screen-error"
    >
      {canGoBack && (
        <Button kind="secondary" title={t('back')} onPress={goBack} testID="screen-error-back" />
      )}
      <Button title={t('try_again')} onPress={retry} testID="screen-error-retry" />
    </PageMessage>
  )
}
