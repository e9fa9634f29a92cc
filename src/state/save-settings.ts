import { t } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { showLoading, showMsg } from '@/utils/toast'
import { type ImportSetting, importSettingAtom } from './import-settings'
import { store } from './store'
import { type UserSetting, userSettingAtom } from './user-setting'

async function tellLoss(saving: Promise<void>): Promise<void> {
  try {
    await saving
  } catch (error) {
    showMsg(t(knownReason(error) ?? 'save_failed'))
  }
}

/** Stores choices in one write; the whole app follows them at once. Says so when they are not kept. */
export const storeSettings = (patch: Partial<UserSetting>): Promise<void> =>
  tellLoss(store.set(userSettingAtom, patch))

/** The same for choices about imports. */
export const storeImportSettings = (patch: ImportSetting): Promise<void> =>
  tellLoss(store.set(importSettingAtom, patch))

/** For a "save" button whose page stays open: a short wait shows that something was done. */
export async function saveSettings(patch: Partial<UserSetting>): Promise<void> {
  void showLoading(true, '', 500)
  await storeSettings(patch)
}
