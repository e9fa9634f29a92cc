import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'

const FAILED: Words = {
  en: 'This page cannot be shown',
  zh_cn: '网页无法打开',
  zh_tw: '網頁無法開啟',
}

/** In the place of a page that did not come. */
export function PageError({ retry }: { retry?: () => void }) {
  const t = useText()
  const say = useOwnWords()
  return (
    <PageMessage icon="web-off" title={say(FAILED)} testID="web-page-error">
      {retry && <Button kind="secondary" title={t('podcast_episode_retry')} onPress={retry} />}
    </PageMessage>
  )
}
