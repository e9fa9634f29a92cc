import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Button } from '@/kit/Button'
import { PageMessage } from '@/kit/PageMessage'
import { goBack } from '@/utils/navigation'

const TITLE: Words = {
  en: 'This work is not in your record',
  zh_cn: '你的记录里没有这部作品',
  zh_tw: '你的記錄裡沒有這部作品',
}

/** In the place of a record that was deleted or never arrived. */
export function ItemMissing() {
  const t = useText()
  const say = useOwnWords()
  return (
    <PageMessage icon="file-question-outline" title={say(TITLE)} testID="item-missing">
      <Button title={t('back')} onPress={goBack} testID="item-missing-back" />
    </PageMessage>
  )
}
