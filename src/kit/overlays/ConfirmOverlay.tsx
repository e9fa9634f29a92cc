/*
 * Asks for a single line of text in a sheet above the keyboard. GlobalOverlay answers the
 * `Confirm` handle, and the content starts from the text that the caller gave. Both buttons of the
 * bar and the keyboard's done key go through one helper, which closes the sheet before it tells
 * the caller.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { TextField } from '@/kit/TextField'
import { createStyles } from '@/theme/styles'
import { Confirm, type ConfirmOptions } from '@/utils/overlays'
import { AnswerBar } from './AnswerBar'
import { GlobalOverlay } from './GlobalOverlay'

export function ConfirmOverlay() {
  return (
    <GlobalOverlay
      handle={Confirm}
      label={({ title }) => title}
      bottom
      useKeyboardAvoiding
      testID="prompt"
    >
      {(options, close) => <PromptContent {...options} close={close} />}
    </GlobalOverlay>
  )
}

function PromptContent({
  title,
  content = '',
  keyboardType = 'default',
  maxLength = 40,
  onConfirm,
  onCancel,
  close,
}: ConfirmOptions & { close(): boolean }) {
  const styles = useStyles()
  const t = useText()
  const [text, setText] = useState(content)
  // `close` answers false once the showing is closed, so the done key followed by a tap on a
  // button runs just one callback. A tap on the backdrop does not come through here and runs
  // neither.
  const answer = (then?: (text: string) => void) => () => {
    if (close()) then?.(text)
  }
  return (
    <>
      <AnswerBar
        title={title}
        cancel={answer(onCancel)}
        confirm={answer(onConfirm)}
        testID="prompt"
      />
      <View style={styles.field}>
        <TextField
          value={text}
          onChangeText={setText}
          placeholder={t('input_placeholder')}
          accessibilityLabel={title}
          keyboardType={keyboardType}
          maxLength={maxLength}
          returnKeyType="done"
          onSubmitEditing={answer(onConfirm)}
          autoFocus
          testID="prompt-input"
        />
      </View>
    </>
  )
}

const useStyles = createStyles(() => ({
  field: { paddingHorizontal: 16, paddingTop: 8 },
}))
