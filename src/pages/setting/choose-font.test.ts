/*
 * Checks that a font which cannot be fetched is reported once per attempt and leaves the user's
 * settings as they were.
 */
import { expect, it, vi } from 'vitest'
import { t } from '@/i18n/i18n'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { setToastHost } from '@/utils/toast'
import { applyFont, chooseFont } from './choose-font'

it('keeps the font of the app when nobody can fetch another', async () => {
  const said: string[] = []
  setToastHost({
    showMsg: (text) => said.push(text),
    showLoading: async () => {},
    updateLoading() {},
  })
  vi.spyOn(console, 'warn').mockReturnValue()
  const before = store.get(userSettingAtom)
  // Awaited before the next attempt: while one font is in work, a second is turned down without a
  // message, and `said` would hold one text instead of two.
  await chooseFont('Songti SC')
  expect(await applyFont('Baoli SC')).toBe(false)
  expect(said).toEqual([t('font_family_activate_failed'), t('font_family_activate_failed')])
  expect(store.get(userSettingAtom)).toEqual(before)
})
