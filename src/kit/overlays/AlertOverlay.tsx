/*
 * Shows a dialog with a title, a message and buttons, fed through the Alert handle. Each button
 * closes the dialog first and runs its own handler after that, while onClose is passed to
 * GlobalOverlay separately.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { createStyles } from '@/theme/styles'
import { Alert, type AlertOptions } from '@/utils/overlays'
import { DialogText, useDialogBox } from './DialogText'
import { GlobalOverlay } from './GlobalOverlay'

export function AlertOverlay() {
  const { box } = useDialogBox()
  return (
    <GlobalOverlay
      handle={Alert}
      ended={({ onClose }) => onClose?.()}
      label={({ title }) => title}
      containerStyle={box}
      testID="alert"
    >
      {(options, close) => <AlertContent {...options} close={close} />}
    </GlobalOverlay>
  )
}

/**
 * A given list of buttons, even an empty one, replaces the pair of cancel and confirm, and
 * onCancel and onConfirm are then not used.
 */
function AlertContent({ title, message, close, ...answers }: AlertOptions & { close(): boolean }) {
  const styles = useStyles()
  const { column } = useDialogBox()
  const t = useText()
  // Called while rendering, it returns the press handler. A button without a function of its own
  // just closes, and when close() answers false nothing is run.
  const answer = (then?: () => void) => () => {
    if (close()) then?.()
  }
  return (
    <>
      <DialogText title={title} message={message} testID="alert" />
      {answers.buttons ? (
        <View style={column}>
          {answers.buttons.map(({ text, style = 'plain', onPress }, index) => (
            <Button
              key={index}
              kind={style}
              title={text}
              onPress={answer(onPress)}
              testID={`alert-button-${index}`}
            />
          ))}
        </View>
      ) : (
        <View style={styles.row}>
          <Button
            kind="secondary"
            style={styles.half}
            title={t('cancel')}
            onPress={answer(answers.onCancel)}
            testID="alert-cancel"
          />
          <Button
            style={styles.half}
            title={t('confirm')}
            onPress={answer(answers.onConfirm)}
            testID="alert-confirm"
          />
        </View>
      )}
    </>
  )
}

/**
 * Both buttons grow alike from nothing, so their widths match whatever their titles: a row of 312
 * points gives 150 to each beside the gap.
 */
const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
}))
