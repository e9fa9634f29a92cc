/*
 * Brings together settings that are saved in different ways. Theme, language and font scale form a
 * local draft, which goes to saveSettings as a whole when the page calls onSave. Font family and
 * time zone only show their present value and lead to screens of their own. The image cache row
 * needs no saving: it measures the cache when it mounts and clears it on press.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { useLanguage, useText } from '@/i18n/i18n'
import { OptionRow, type Options } from '@/kit/OptionRow'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { SettingRow } from '@/kit/SettingRow'
import { clearImageCache, getImageCacheSize } from '@/platform/image-cache'
import { saveSettings } from '@/state/save-settings'
import { recordTimeZoneAtom } from '@/state/time-zone'
import { userSettingAtom } from '@/state/user-setting'
import { getFontDisplayName } from '@/utils/fonts/catalog'
import { navigation } from '@/utils/navigation'
import { getZoneName } from '@/utils/time-zones'
import { showMsg } from '@/utils/toast'
import { FontSizeSlider } from './FontSizeSlider'
import { fontSizeKey } from './font-sizes'

/**
 * These numbers are what is saved as appearanceMode, so entries may change places but not their
 * values.
 */
const APPEARANCES: Options<number> = [
  { value: 0, text: 'theme_light' },
  { value: 1, text: 'theme_dark' },
  { value: 2, text: 'theme_sys' },
]
/**
 * Each language is named in itself, so users can find theirs whatever the app speaks now. Only the
 * last entry uses a text key and is translated.
 */
const LANGUAGES: Options<number> = [
  { value: 0, name: '简体' },
  { value: 1, name: '繁體' },
  { value: 2, name: 'English' },
  { value: 3, text: 'theme_sys' },
]

/** How the app looks and speaks. */
export function ScreenViewSettingScreen() {
  const t = useText()
  const language = useLanguage()
  const setting = useAtomValue(userSettingAtom)
  const zone = useAtomValue(recordTimeZoneAtom)
  // An unset mode counts as 0, so saving an untouched screen passes on light, and for the language
  // 简体, as if they had been chosen.
  const [appearanceMode, setAppearance] = useState(setting.appearanceMode ?? 0)
  const [languageMode, setLanguage] = useState(setting.languageMode ?? 0)
  // A stored 0 becomes 1 just as a missing value does; with ?? it would pass through as 0.
  const [fontScale, setFontScale] = useState(setting.fontScale || 1)

  return (
    <SettingPage
      title={t('setting_view')}
      onSave={() => saveSettings({ appearanceMode, languageMode, fontScale })}
      testID="system-setting"
    >
      <SettingGroup>
        <OptionRow
          title={t('setting_view_theme')}
          options={APPEARANCES}
          value={appearanceMode}
          onChange={setAppearance}
          testID="appearance"
        />
        <OptionRow
          title={t('setting_view_language')}
          options={LANGUAGES}
          value={languageMode}
          onChange={setLanguage}
          testID="language"
        />
        <SettingRow
          title={t('setting_view_font_family')}
          value={
            setting.fontFamily ? getFontDisplayName(setting.fontFamily) : t('font_family_system')
          }
          onPress={() => navigation.navigate('FontSetting')}
          testID="font-family"
        />
        <SettingRow
          title={t('setting_view_time_zone')}
          value={zone ? getZoneName(zone, language) : t('time_zone_follow_system')}
          onPress={() => navigation.navigate('TimeZoneSetting')}
          testID="time-zone"
        />
        <View>
          <SettingRow
            title={t('setting_view_font')}
            value={t(fontSizeKey(fontScale))}
            testID="font-size"
          />
          <FontSizeSlider value={fontScale} onChange={setFontScale} />
        </View>
      </SettingGroup>
      <SettingGroup>
        <ImageCacheRow />
      </SettingGroup>
    </SettingPage>
  )
}

/**
 * The cache size is divided by this for display: 3670016 reads 3.5 MB.
 */
const MEGABYTE = 1024 * 1024

const warn = (error: unknown) => console.warn('[image cache]:', error)

function ImageCacheRow() {
  const t = useText()
  // Stays undefined until the cache is measured, also when measuring fails, and the row then shows
  // the text for clearing. An empty cache does count as measured and reads 0.0 MB.
  const [size, setSize] = useState<number>()
  useEffect(() => {
    getImageCacheSize().then(setSize, warn)
  }, [])

  const clear = async () => {
    try {
      await clearImageCache()
      // Measured again instead of set to 0, so the row shows what is really left. Success is told
      // only after both steps; an error in either is logged and the old size stays.
      setSize(await getImageCacheSize())
      showMsg(t('success'))
    } catch (error) {
      warn(error)
    }
  }
  return (
    <SettingRow
      title={t('setting_system_image_cache')}
      value={
        size === undefined ? t('setting_system_cache_clear') : `${(size / MEGABYTE).toFixed(1)} MB`
      }
      onPress={clear}
      testID="image-cache"
    />
  )
}
