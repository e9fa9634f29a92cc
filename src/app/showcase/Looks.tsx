import { useAtom } from 'jotai'
import { View } from 'react-native'
import { useLanguage } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { device } from '@/platform/device'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'

const THEME: Words = { en: 'Theme', zh_cn: '主题', zh_tw: '主題' }
const LIGHT: Words = { en: 'Light', zh_cn: '浅色', zh_tw: '淺色' }
const DARK: Words = { en: 'Dark', zh_cn: '深色', zh_tw: '深色' }
const LANGUAGE: Words = { en: 'Language', zh_cn: '语言', zh_tw: '語言' }
const FONT: Words = { en: 'Font size', zh_cn: '字号', zh_tw: '字級' }

/** In the order of the setting's values. */
const LANGUAGES = ['zh_cn', 'zh_tw', 'en'] as const
const LANGUAGE_SIGNS = ['简', '繁', 'EN']
const FONT_SCALES = [0.8, 1, 1.2]

const after = <T,>(list: readonly T[], item: T): number => (list.indexOf(item) + 1) % list.length

/** Turns the app's own settings of theme, language and font size on by one. */
export function Looks() {
  const styles = useStyles()
  const { dark } = useTheme()
  const language = useLanguage()
  const say = useOwnWords()
  const [{ fontScale = 1 }, change] = useAtom(userSettingAtom)
  const looks = [
    {
      id: 'theme',
      name: say(THEME),
      sign: say(dark ? DARK : LIGHT),
      turn: () => change({ appearanceMode: dark ? 0 : 1 }),
    },
    {
      id: 'language',
      name: say(LANGUAGE),
      sign: LANGUAGE_SIGNS[LANGUAGES.indexOf(language)],
      turn: () => change({ languageMode: after(LANGUAGES, language) }),
    },
    {
      id: 'font',
      name: say(FONT),
      sign: `${fontScale}×`,
      turn: () => change({ fontScale: FONT_SCALES[after(FONT_SCALES, fontScale)] }),
    },
  ]
  return (
    <View style={styles.looks}>
      {looks.map(({ id, name, sign, turn }) => (
        <Press
          key={id}
          style={styles.look}
          onPress={turn}
          accessibilityLabel={`${name}: ${sign}`}
          testID={`showcase-${id}`}
        >
          <Text style={styles.sign}>{sign}</Text>
        </Press>
      ))}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  looks: { flexDirection: 'row', gap: 8 },
  look: {
    minWidth: 44,
    paddingHorizontal: 8,
    minHeight: 44,
    flexGrow: device.isPad ? 1 : 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.entryInner,
  },
  sign: { ...fonts.subtitle, fontWeight: '600' },
}))
