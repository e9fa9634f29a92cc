import { useEffect } from 'react'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'
import { takeOver } from '@/platform/sole-page'
import { hideSplash } from '@/platform/splash'

const TITLE: Words = {
  en: 'Nomra is open in another tab',
  zh_cn: 'Nomra 已在另一个标签页打开',
  zh_tw: 'Nomra 已在另一個分頁開啟',
}
const USE_HERE: Words = { en: 'Use it here', zh_cn: '在这里使用', zh_tw: '在這裡使用' }

/** Stands in the place of the app while another page of the browser has the record. */
export function ParkedScreen() {
  const say = useOwnWords()
  useEffect(() => {
    void hideSplash()
  }, [])
  return (
    <PageMessage icon="bookshelf" title={say(TITLE)} testID="parked">
      <Button title={say(USE_HERE)} onPress={takeOver} testID="parked-use-here" />
    </PageMessage>
  )
}
