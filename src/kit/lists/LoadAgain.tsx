import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { EmptyView } from './EmptyView'

/** In the place of what could not be loaded. */
export function LoadAgain({ load, text }: { load: () => unknown; text?: string }) {
  const t = useText()
  return (
    <EmptyView text={text ?? t('shared_list_load_fail')}>
      <Button icon="refresh" title={t('loading_again')} onPress={load} testID="load-again" />
    </EmptyView>
  )
}
