/*
 * Offers the platform's typeface, a catalogue that depends on the language, a field for any name,
 * and the families in the user's fontList. An effect passes the catalogue and the list to
 * lookAtFonts, and the screen and its rows read usableFontsAtom. While fontWorkAtom names a
 * family, the name field is blocked. Only families from fontList can be deleted, and that asks
 * first.
 */
import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import { FONT_BASE_URL } from '@/constants/settings'
import { useLanguage, useText } from '@/i18n/i18n'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { Text } from '@/kit/Text'
import { mayHaveFont, usesFontFiles } from '@/platform/fonts'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import type { Language } from '@/types/language'
import {
  ANDROID_FONT_CATALOG,
  type DownloadableFont,
  getFontDisplayName,
  IOS_FONT_CATALOG,
} from '@/utils/fonts/catalog'
import { Alert } from '@/utils/overlays'
import { fontWorkAtom, forgetFont } from './choose-font'
import { FontNameField } from './FontNameField'
import { FontRow } from './FontRow'
import { lookAtFonts, usableFontsAtom } from './usable-fonts'

const IOS_FONT_EXAMPLES: Record<Language, readonly string[]> = {
  zh_cn: ['PingFang SC', 'Heiti SC', 'Xingkai SC', 'Baoli SC'],
  zh_tw: ['PingFang TC', 'Heiti TC', 'Xingkai TC', 'Baoli TC'],
  en: ['Avenir', 'Optima', 'Futura', 'Verdana'],
}

/**
 * Chosen once when the module loads; the hint at the foot of the screen follows the same flag.
 */
const CATALOG = usesFontFiles ? ANDROID_FONT_CATALOG : IOS_FONT_CATALOG

/** Files without an address, and families that a browser lacks, are not offered. */
const catalogOf = (language: Language): readonly DownloadableFont[] =>
  CATALOG[language].filter((row) => (row.files ? FONT_BASE_URL !== '' : mayHaveFont(row.family)))

/**
 * One shared array, because fontList is a dependency of the effect below: a new empty array on
 * each render would start lookAtFonts every time.
 */
const NONE: readonly string[] = []

/** The typeface of the whole app: the platform's own, one that is offered, or any by its name. */
export function FontSettingScreen() {
  const styles = useStyles()
  const t = useText()
  const language = useLanguage()
  const { fontList = NONE } = useAtomValue(userSettingAtom)
  // The note about activating shows only while this family is not marked usable, so choosing a
  // font that is ready brings no note.
  const { family: busy } = useAtomValue(fontWorkAtom)
  const usable = useAtomValue(usableFontsAtom)
  const catalog = catalogOf(language)
  // The catalogue is worked out again inside the effect, since its filtered array is new on each
  // render and would make a dependency that always differs. The language and the list change only
  // when they must.
  useEffect(() => {
    void lookAtFonts([...catalogOf(language).map(({ family }) => family), ...fontList])
  }, [language, fontList])

  const askToForget = (family: string) =>
    Alert.show({
      title: t('font_family_delete'),
      message: t('font_family_delete_msg'),
      buttons: [
        { text: t('cancel') },
        {
          text: t('font_family_delete'),
          style: 'destructive',
          onPress: () => void forgetFont(family),
        },
      ],
    })
  // In English this gives "Avenir, Optima, Futura, Verdana"; the Chinese lists are joined by their
  // own comma. It is shown only where fonts do not come as files.
  const examples = IOS_FONT_EXAMPLES[language].join(language === 'en' ? ', ' : '、')

  return (
    <SettingPage title={t('setting_view_font_family')} testID="font-setting">
      <SettingGroup note={busy && !usable.get(busy) ? t('font_family_activating') : undefined}>
        <FontRow family="" label={t('font_family_system')} testID="font-system" />
        {catalog.map(({ family, size }) => (
          <FontRow
            key={family}
            family={family}
            label={getFontDisplayName(family)}
            size={size}
            testID={`font-${family}`}
          />
        ))}
      </SettingGroup>
      <SettingGroup>
        <FontNameField busy={busy !== ''} />
      </SettingGroup>
      {fontList.length > 0 && (
        <SettingGroup>
          {fontList.map((family) => (
            <FontRow
              key={family}
              family={family}
              label={family}
              onDelete={() => askToForget(family)}
              testID="font-typed"
            />
          ))}
        </SettingGroup>
      )}
      <Text style={styles.hint}>
        {usesFontFiles ? t('font_family_hint_android') : t('font_family_examples') + examples}
      </Text>
    </SettingPage>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  hint: { ...fonts.body, color: colors.quietText, paddingHorizontal: 16 },
}))
