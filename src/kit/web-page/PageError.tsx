import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'

/** In the place of a page that did not come. */
export function PageError({ retry }: { retry?: () => void }) {
  const t = useText()
  return (
    <PageMessage icon="web-off" title={t('web_page_failed')} testID="web-page-error">
      {retry && <Button kind="secondary" title={t('podcast_episode_retry')} onPress={retry} />}
    </PageMessage>
  )
}
