import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { Keyboard, View } from 'react-native'
import { Button } from '@/components/Button'
import { Input } from '@/components/Input'
import { SettingGroup } from '@/components/SettingGroup'
import { SettingPage } from '@/components/SettingPage'
import { Text } from '@/components/Text'
import { useLanguage, useText } from '@/i18n/i18n'
import type { Language } from '@/i18n/locale'
import { usesFontFiles } from '@/platform/fonts'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import { getFontDisplayName } from '@/utils/fonts/catalog'
import { Alert } from '@/utils/overlays'
import { applyFont, fontWorkAtom, forgetFont } from './choose-font'
import { FontRow } from './FontRow'
import { useFonts } from './useFonts'

const IOS_FONT_EXAMPLES: Record<Language, readonly string[]> = {
  zh_cn: ['PingFang SC', 'Heiti SC', 'Xingkai SC', 'Baoli SC'],
  zh_tw: ['PingFang TC', 'Heiti TC', 'Xingkai TC', 'Baoli TC'],
  en: ['Avenir', 'Optima', 'Futura', 'Verdana'],
}

const NONE: readonly string[] = []

/** The typeface of the whole app: the platform's own, one that is offered, or any by its name. */
export function FontSettingScreen() {
  const styles = useStyles()
  const t = useText()
  const language = useLanguage()
  const { fontFamily = '', fontList = NONE } = useAtomValue(userSettingAtom)
  const { family: busy } = useAtomValue(fontWorkAtom)
  const { catalog, usable, drawn } = useFonts(fontList)

  const rowOf = (family: string) => ({
    family,
    usable: usable.has(family),
    drawn: drawn.has(family),
    chosen: family === fontFamily,
  })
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
  const examples = IOS_FONT_EXAMPLES[language].join(language === 'en' ? ', ' : '、')

  return (
    <SettingPage title={t('setting_view_font_family')} testID="font-setting">
      <SettingGroup note={busy && !usable.has(busy) ? t('font_family_activating') : undefined}>
        <FontRow
          family=""
          label={t('font_family_system')}
          usable
          chosen={fontFamily === ''}
          testID="font-system"
        />
        {catalog.map(({ family, size }) => (
          <FontRow
            key={family}
            {...rowOf(family)}
            label={getFontDisplayName(family)}
            size={size}
            testID={`font-${family}`}
          />
        ))}
      </SettingGroup>
      <SettingGroup>
        <NameField busy={busy !== ''} />
      </SettingGroup>
      {fontList.length > 0 && (
        <SettingGroup>
          {fontList.map((family) => (
            <FontRow
              key={family}
              {...rowOf(family)}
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

/** Longer names than any font has. */
const MOST_SIGNS = 100

function NameField({ busy }: { busy: boolean }) {
  const styles = useStyles()
  const t = useText()
  const [text, setText] = useState('')
  const name = text.trim()
  const ready = name !== '' && !busy

  const apply = async () => {
    Keyboard.dismiss()
    if (await applyFont(name)) setText('')
  }
  return (
    <View style={styles.field}>
      <Input
        style={styles.input}
        value={text}
        onChangeText={setText}
        onSubmitEditing={ready ? apply : undefined}
        placeholder={t('font_family_placeholder')}
        accessibilityLabel={t('font_family_placeholder')}
        maxLength={MOST_SIGNS}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="done"
        testID="font-name"
      />
      <Button
        kind="plain"
        title={t('font_family_apply')}
        onPress={apply}
        disabled={!ready}
        testID="font-apply"
      />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  hint: { ...fonts.body, color: colors.quietText, paddingHorizontal: 16 },
  field: { minHeight: 52, flexDirection: 'row', alignItems: 'center', paddingLeft: 16 },
  input: { ...fonts.title, flex: 1, minHeight: 44 },
}))
