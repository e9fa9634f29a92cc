import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'
import { goBack } from '@/utils/navigation'

/** In the place of a record that was deleted or never arrived. */
export function ItemMissing() {
  const t = useText()
  return (
    <PageMessage icon="file-question-outline" title={t('work_missing')} testID="item-missing">
      <Button title={t('back')} onPress={goBack} testID="item-missing-back" />
    </PageMessage>
  )
}
