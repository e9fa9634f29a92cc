/*
 * Shows three round buttons that step through the app's settings, not through settings of the
 * showcase alone. Each sign is derived from the current theme, language or scale, and a press
 * writes the next value to userSettingAtom.
 */
import { useAtom } from 'jotai'
import { View } from 'react-native'
import { useLanguage, useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { device } from '@/platform/device'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'

/** In the order of the setting's values. */
const LANGUAGES = ['zh_cn', 'zh_tw', 'en'] as const
/**
 * Matched to LANGUAGES by index, so both lists must keep the same order and length.
 */
const LANGUAGE_SIGNS = ['简', '繁', 'EN']
const FONT_SCALES = [0.8, 1, 1.2]

/**
 * Gives the index of the next item and wraps at the end: for the last of three, (2 + 1) % 3 = 0.
 * An item not in the list has index -1 and so leads to 0, the first.
 */
const after = <T,>(list: readonly T[], item: T): number => (list.indexOf(item) + 1) % list.length

/** Turns the app's own settings of theme, language and font size on by one. */
export function Looks() {
  const styles = useStyles()
  const { dark } = useTheme()
  const language = useLanguage()
  const t = useText()
  const [{ fontScale = 1 }, change] = useAtom(userSettingAtom)
  const looks = [
    {
      id: 'theme',
      name: t('share_theme'),
      sign: t(dark ? 'theme_dark' : 'theme_light'),
      // Goes by the theme in effect, not by the stored mode, so the first press always switches
      // what is seen.
      turn: () => change({ appearanceMode: dark ? 0 : 1 }),
    },
    {
      id: 'language',
      name: 'Language',
      sign: LANGUAGE_SIGNS[LANGUAGES.indexOf(language)],
      // Stores the index, not the language's name; reordering LANGUAGES would change what gets
      // stored.
      turn: () => change({ languageMode: after(LANGUAGES, language) }),
    },
    {
      id: 'font',
      name: 'Font size',
      sign: `${fontScale}×`,
      // Stores the scale itself, unlike the language. A scale that is not in the list, such as
      // 1.1, is shown as it is and followed by 0.8.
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
