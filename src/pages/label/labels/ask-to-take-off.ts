import { t } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { Alert } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'

/** Asks before a label is taken off something, and tells how that went. */
export const askToTakeOff = (takeOff: () => Promise<void>): void => {
  const perform = async () => {
    try {
      await takeOff()
      showMsg(t('record_delete_success'))
    } catch (error) {
      tellFailure('take a label off', error, 'record_delete_failed')
    }
  }
  Alert.show({ title: t('label_remove_from'), onConfirm: () => void whileLoading(perform) })
}
