/*
 * Turns typed or pasted text into a font name and hands it to applyFont. The name is derived anew
 * on each render, and both the button and the return key wait until it is not empty and no other
 * font is busy.
 */
import { useState } from 'react'
import { Keyboard, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Input } from '@/kit/Input'
import { createStyles } from '@/theme/styles'
import { applyFont } from './choose-font'

/** Longer names than any font has. */
const MOST_SIGNS = 100

/** Names that are copied from a page bring signs along that nobody sees. */
const INVISIBLE = /\p{C}/gu

/** Takes any font of the system by its name. */
export function FontNameField({ busy }: { busy: boolean }) {
  const styles = useStyles()
  const t = useText()
  const [text, setText] = useState('')
  // Invisible signs go first, because trim would stop at a zero-width space and leave the blanks
  // behind it. Text made only of such signs becomes empty and cannot be applied.
  const name = text.replace(INVISIBLE, '').trim()
  const ready = name !== '' && !busy

  const apply = async () => {
    Keyboard.dismiss()
    // Only a truthy result empties the field; otherwise the name stays there to be corrected.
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

const useStyles = createStyles(({ fonts }) => ({
  field: { minHeight: 52, flexDirection: 'row', alignItems: 'center', paddingLeft: 16 },
  input: { ...fonts.title, flex: 1, minHeight: 44 },
}))
