import { t } from '@/i18n/i18n'
import { showLoading, showMsg } from '@/utils/toast'
import { store } from './store'
import { type UserSetting, userSettingAtom } from './user-setting'

/** Stores choices in one write; the whole app follows them at once. Says so when they are not kept. */
export async function storeSettings(patch: Partial<UserSetting>): Promise<void> {
  try {
    await store.set(userSettingAtom, patch)
  } catch {
    showMsg(t('save_failed'))
  }
}

/** For a "save" button whose page stays open: a short wait shows that something was done. */
export async function saveSettings(patch: Partial<UserSetting>): Promise<void> {
  void showLoading(true, '', 500)
  await storeSettings(patch)
}
