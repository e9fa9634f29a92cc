import { Keyboard, View } from 'react-native'
import { Button } from '@/kit/Button'
import { TextField } from '@/kit/TextField'
import { createStyles } from '@/theme/styles'

interface Props {
  value: string
  onChangeText: (text: string) => void
  onFocus?: () => void
  onBlur?: () => void
  placeholder: string
  maxLength: number
  action: string
  onAction: () => void
  /** Something runs that the action has to wait for. */
  busy: boolean
  /** Something else runs: the action waits without a sign. */
  disabled?: boolean
  testID: string
}

/** An account or a key, with the button that brings in its history. */
export function AccountField({
  action,
  onAction,
  busy,
  disabled = false,
  testID,
  ...field
}: Props) {
  const styles = useStyles()
  const act = () => {
    // It would cover how the run goes.
    Keyboard.dismiss()
    onAction()
  }
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <TextField
          {...field}
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
          spellCheck={false}
          returnKeyType="go"
          onSubmitEditing={onAction}
          readOnly={busy || disabled}
          testID={testID}
        />
      </View>
      <Button
        title={action}
        busy={busy}
        disabled={disabled}
        onPress={act}
        testID={`${testID}-sync`}
      />
    </View>
  )
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', gap: 10 },
  field: { flex: 1 },
}))
