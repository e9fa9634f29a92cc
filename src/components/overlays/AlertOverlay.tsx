/*
 * Shows alerts raised through the `Alert` handle in a box that names itself by the alert's title.
 * Title and message scroll together above the answers, which are either the caller's own buttons
 * or a pair for cancel and confirm. Each answer goes through one wrapper that closes the alert
 * first and then runs the caller's callback.
 */
import { ScrollView, View } from 'react-native'
import { Button } from '@/components/Button'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { points } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { Alert, type AlertOptions } from '@/utils/overlays'
import { GlobalOverlay } from './GlobalOverlay'

export function AlertOverlay() {
  const styles = useStyles()
  return (
    <GlobalOverlay
      handle={Alert}
      label={({ title }) => title}
      containerStyle={styles.box}
      testID="alert"
    >
      {(options, close) => <AlertContent {...options} close={close} />}
    </GlobalOverlay>
  )
}

/**
 * `answers` keeps the remaining options in one object, and the test of `answers.buttons` decides
 * which callbacks are read: those of the buttons, or `onCancel` and `onConfirm`. An empty array
 * counts as buttons too, so the pair does not come back for it.
 */
function AlertContent({ title, message, close, ...answers }: AlertOptions & { close(): boolean }) {
  const styles = useStyles()
  const t = useText()
  const answer = (then?: () => void) => () => {
    // The callback runs only if `close()` returns true, and after it, so an alert that the
    // callback raises is not hit by this call. An answer without a callback just closes.
    if (close()) then?.()
  }
  return (
    <>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.texts} bounces={false}>
        <Text style={styles.title} accessibilityRole="header" testID="alert-title">
          {title}
        </Text>
        {message && (
          <Text style={styles.message} testID="alert-message">
            {message}
          </Text>
        )}
      </ScrollView>
      {answers.buttons ? (
        <View style={styles.column}>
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
 * A ScrollView grows by default; `flexGrow: 0` keeps it as high as its texts, so a short alert
 * stays small.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  box: { width: '80%', maxWidth: points(360), padding: 20, gap: 20 },
  scroll: { flexGrow: 0 },
  texts: { gap: 8 },
  title: { ...fonts.h4, fontWeight: '600', textAlign: 'center' },
  message: { ...fonts.subtitle, color: colors.subText, textAlign: 'center' },
  row: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
  // The answer that changes nothing comes first for keys and screen readers, and lies at the bottom.
  column: { flexDirection: 'column-reverse', gap: 8 },
}))
