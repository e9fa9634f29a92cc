/*
 * Edits one text in a bottom sheet. Typing and the clear button both go through change, which
 * updates the copy that Content holds and hands the text to the parent at once. The confirm button
 * therefore has nothing left to save and merely closes the sheet.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { createStyles } from '@/theme/styles'
import { PROMPT_LIMIT } from './prompts/styles'

interface TextProps {
  placeholder: string
  value: string
  /**
   * Gets the whole text after a change, not just the part that was typed.
   */
  onChange: (text: string) => void
}

interface TextSheetProps extends TextProps {
  visible: boolean
  close: () => void
  title: string
}

/** A text for the service. However the sheet closes, the text stays. */
export function TextSheet({ visible, close, title, ...props }: TextSheetProps) {
  return (
    <BottomSheet visible={visible} close={close} title={title} useKeyboardAvoiding testID="ai-text">
      <Content {...props} />
    </BottomSheet>
  )
}

function Content({ placeholder, value, onChange }: TextProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  // Of its own: a keyboard that composes characters must get back at once what it has typed.
  const [text, setText] = useState(value)
  // Both calls are needed: without the first the field would not show the change, without the
  // second the parent would miss it. Since clearing comes through here with an empty text, the
  // count falls to 0 as well.
  const change = (next: string) => {
    setText(next)
    onChange(next)
  }
  // The count below is the string's length in UTF-16 units, so an emoji such as 😀 adds 2.
  return (
    <SheetScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      <TextField
        placeholder={placeholder}
        value={text}
        onChangeText={change}
        maxLength={PROMPT_LIMIT}
        multiline
        testID="ai-text-field"
      />
      <Text style={styles.count}>{`${text.length} / ${PROMPT_LIMIT}`}</Text>
      <View style={styles.buttons}>
        <Button
          kind="secondary"
          title={t('setting_system_cache_clear')}
          onPress={() => change('')}
          style={styles.button}
          testID="ai-text-clear"
        />
        <Button
          title={t('confirm')}
          onPress={close}
          style={styles.button}
          testID="ai-text-confirm"
        />
      </View>
    </SheetScrollView>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { gap: 12, padding: 16 },
  count: { ...fonts.body, color: colors.quietText, textAlign: 'right' },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
}))
