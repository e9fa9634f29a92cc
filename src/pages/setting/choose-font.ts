import { atom } from 'jotai'
import { FONT_BASE_URL } from '@/constants/settings'
import { t } from '@/i18n/i18n'
import { failureText } from '@/i18n/known-reason'
import { usesFontFiles } from '@/platform/fonts'
import { SignInNeeded } from '@/platform/http-request'
import { storeSettings } from '@/state/save-settings'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import type { DownloadableFont } from '@/utils/fonts/catalog'
import { downloadFont, registerFont, removeFont } from '@/utils/fonts/font-files'
import { activateFont, fileFontOf } from '@/utils/fonts/font-use'
import { showMsg } from '@/utils/toast'
import { setUsable } from './usable-fonts'

interface FontWork {
  /** Empty when nothing is going on. */
  family: string
  /** Of its download, in whole percent. */
  percent: number
}

const IDLE: FontWork = { family: '', percent: 0 }

/** The font that is being fetched; it goes on when its screen is left, and shows there again. */
export const fontWorkAtom = atom(IDLE)

function reasonOf(error: unknown, family: string): string {
  if (error instanceof SignInNeeded) return t('login_only')
  const fetched = !usesFontFiles || fileFontOf(family)
  return failureText(error, fetched ? t('font_family_activate_failed') : t('font_missing'))
}

/** One font at a time. A failure is told and changes nothing. */
async function workOn(family: string, work: () => Promise<void>): Promise<boolean> {
  if (store.get(fontWorkAtom).family) return false
  store.set(fontWorkAtom, { family, percent: 0 })
  try {
    await work()
    setUsable(family, true)
    return true
  } catch (error) {
    console.warn('[font]:', error)
    showMsg(reasonOf(error, family))
    return false
  } finally {
    store.set(fontWorkAtom, IDLE)
  }
}

async function fetchFont(row: DownloadableFont): Promise<void> {
  const { family } = row
  await downloadFont(row, FONT_BASE_URL, (share) => {
    const percent = Math.round(share * 100)
    if (percent > store.get(fontWorkAtom).percent) store.set(fontWorkAtom, { family, percent })
  })
  try {
    await registerFont(row)
  } catch (error) {
    // A file that cannot be used would count as ready for ever.
    await removeFont(row)
    throw error
  }
}

/** Where fonts are no files only the system can fetch one, and false says that nobody has asked it. */
async function fetchFromSystem(family: string): Promise<void> {
  if ((await activateFont(family)) === false && !usesFontFiles) {
    throw new Error(`nobody can fetch ${family}`)
  }
}

/** Draws the app in a family, once the device has it; the empty one is the platform's own. */
export async function chooseFont(family: string): Promise<void> {
  if (!family) {
    await storeSettings({ fontFamily: '' })
    return
  }
  await workOn(family, async () => {
    const row = fileFontOf(family)
    await (row ? fetchFont(row) : fetchFromSystem(family))
    await storeSettings({ fontFamily: family })
  })
}

/** The same for a name that somebody has typed; it joins the list. Answers whether it worked. */
export const applyFont = (family: string): Promise<boolean> =>
  workOn(family, async () => {
    await fetchFromSystem(family)
    const { fontList = [] } = store.get(userSettingAtom)
    await storeSettings({
      fontList: fontList.includes(family) ? fontList : [...fontList, family],
      fontFamily: family,
    })
  })

export async function forgetFont(family: string): Promise<void> {
  const { fontList = [], fontFamily } = store.get(userSettingAtom)
  await storeSettings({
    fontList: fontList.filter((each) => each !== family),
    fontFamily: fontFamily === family ? '' : fontFamily,
  })
}
