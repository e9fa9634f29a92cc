import { useEffect } from 'react'
import { useText } from '@/i18n/i18n'
import { PageMessage } from '@/kit/PageMessage'
import { hideSplash } from '@/platform/splash'

/** Stands in the place of the app where the browser gives it no storage. */
export function InsecureScreen() {
  const t = useText()
  useEffect(() => {
    void hideSplash()
  }, [])
  return (
    <PageMessage
      icon="alert-circle-outline"
      title={t('insecure_title')}
      message={t('insecure_message')}
      testID="insecure"
    />
  )
}
