import { useEffect } from 'react'
import { useText } from '@/i18n/i18n'
import { PageMessage } from '@/kit/PageMessage'
import { hideSplash } from '@/platform/splash'

/** Stands in the place of the app where the browser gives it no storage: at such an address, or in such a window. */
export function InsecureScreen({ of = 'address' }: { of?: 'address' | 'window' }) {
  const t = useText()
  useEffect(() => {
    void hideSplash()
  }, [])
  return (
    <PageMessage
      icon="alert-circle-outline"
      title={t(of === 'address' ? 'insecure_title' : 'private_title')}
      message={t(of === 'address' ? 'insecure_message' : 'private_message')}
      testID="insecure"
    />
  )
}
