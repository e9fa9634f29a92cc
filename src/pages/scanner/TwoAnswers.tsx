/*
 * Lays two equally wide buttons side by side and passes each tap straight to its callback; the
 * words arrive ready to show.
 */
import { View } from 'react-native'
import { Button } from '@/kit/Button'
import { createStyles } from '@/theme/styles'

interface Props {
  /**
   * Told apart by position alone: swapped names would put the words of one action on the button of
   * the other.
   */
  names: readonly [cancel: string, confirm: string]
  onCancel: () => void
  onConfirm: () => void
}

/** The buttons under a photo. */
export function TwoAnswers({ names: [cancel, confirm], onCancel, onConfirm }: Props) {
  const styles = useStyles()
  return (
    <View style={styles.answers}>
      <Button style={styles.answer} title={cancel} onPress={onCancel} testID="scanner-cancel" />
      <Button style={styles.answer} title={confirm} onPress={onConfirm} testID="scanner-confirm" />
    </View>
  )
}

const useStyles = createStyles(() => ({
  answers: { flexDirection: 'row', gap: 16, width: '70%' },
  answer: { flex: 1, paddingHorizontal: 8, backgroundColor: 'rgb(31,191,100)' },
}))
