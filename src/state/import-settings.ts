import { atom } from 'jotai'
import { userInfoAtom } from './user-info'
import { NO_IMPORTS, type UserSetting, userSettingAtom } from './user-setting'

export type ImportSetting = Pick<
  UserSetting,
  keyof typeof NO_IMPORTS | 'doubanSkipComments' | 'letterboxdSkipReviews' | 'wereadSkipHighlights'
>

const belongsTo = (uid: string, { importOwner }: UserSetting): boolean =>
  // Older versions did not note whose they are.
  !importOwner || importOwner === uid

/**
 * Accounts, watermarks and switches of the imports. They are kept with the device's settings, but the
 * next person to sign in on it must not get the history of the one before: to others they read as empty.
 */
export const importSettingAtom = atom(
  (get): ImportSetting => {
    const setting = get(userSettingAtom)
    return belongsTo(get(userInfoAtom).uid, setting) ? setting : { ...setting, ...NO_IMPORTS }
  },
  (get, set, patch: ImportSetting) => {
    const { uid } = get(userInfoAtom)
    const others = belongsTo(uid, get(userSettingAtom)) ? undefined : NO_IMPORTS
    return set(userSettingAtom, { ...others, ...patch, importOwner: uid })
  },
)
