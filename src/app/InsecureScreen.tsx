import { useEffect } from 'react'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { PageMessage } from '@/kit/PageMessage'
import { hideSplash } from '@/platform/splash'

const TITLE: Words = {
  en: 'Nomra can keep nothing at this address',
  zh_cn: 'Nomra 无法在此地址保存数据',
  zh_tw: 'Nomra 無法在此網址儲存資料',
}
const MESSAGE: Words = {
  en: 'Browsers give storage only to pages that come over https or from the same machine. Open Nomra by an https address, or on the machine where its server runs.',
  zh_cn:
    '浏览器只允许通过 https 或从本机打开的网页保存数据。请使用 https 地址，或在运行服务器的电脑上打开 Nomra。',
  zh_tw:
    '瀏覽器只允許透過 https 或從本機開啟的網頁儲存資料。請使用 https 網址，或在執行伺服器的電腦上開啟 Nomra。',
}

/** Stands in the place of the app where the browser gives it no storage. */
export function InsecureScreen() {
  const say = useOwnWords()
  useEffect(() => {
    void hideSplash()
  }, [])
  return (
    <PageMessage
      icon="alert-circle-outline"
      title={say(TITLE)}
      message={say(MESSAGE)}
      testID="insecure"
    />
  )
}
