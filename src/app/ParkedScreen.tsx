import { useEffect } from 'react'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'
import { takeOver } from '@/platform/sole-page'
import { hideSplash } from '@/platform/splash'

/** Stands in the place of the app while another page of the browser has the record. */
export function ParkedScreen() {
  const t = useText()
  useEffect(() => {
    void hideSplash()
  }, [])
  return (
    <PageMessage icon="bookshelf" title={t('parked_title')} testID="parked">
      <Button title={t('parked_use_here')} onPress={takeOver} testID="parked-use-here" />
    </PageMessage>
  )
}
