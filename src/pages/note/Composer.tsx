import { useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { IconButton } from '@/kit/IconButton'
import { Input } from '@/kit/Input'
import { KeyboardTrackingView } from '@/kit/overlays/KeyboardTrackingView'
import { onLeave } from '@/platform/leave'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  text: string
  placeholder: string
  onChange: (text: string) => void
  onSend: () => void
  /** The user turns to something else. */
  onClose: () => void
  /** Answers nobody any more; missing without a target. */
  onCancelReply?: () => void
}

const MOST_CHARACTERS = 200

/** The field for a comment above the keyboard; it goes with the keyboard. */
export function Composer({ text, placeholder, onChange, onSend, onClose, onCancelReply }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const area = useRef<View>(null)
  const close = useEffectEvent(onClose)
  useEffect(() => onLeave(area.current, () => close()), [])
  return (
    <View ref={area} style={styles.place} testID="composer">
      <KeyboardTrackingView
        style={styles.ground}
        onKeyBoardChange={({ show }) => {
          if (!show) onClose()
        }}
      >
        <View style={styles.row}>
          <View style={styles.box}>
            <Input
              style={[styles.input, GROWS]}
              value={text}
              onChangeText={onChange}
              placeholder={placeholder}
              accessibilityLabel={placeholder}
              maxLength={MOST_CHARACTERS}
              multiline
              autoFocus
              autoCapitalize="none"
              autoCorrect={false}
              autoComplete="off"
              spellCheck={false}
              returnKeyType="send"
              submitBehavior="blurAndSubmit"
              // Browsers know only this one, and need it to report the return key.
              blurOnSubmit
              onSubmitEditing={onSend}
              testID="composer-input"
            />
            {onCancelReply && (
              <IconButton
                name="close-circle"
                size={18}
                color={colors.quietText}
                onPress={onCancelReply}
                accessibilityLabel={t('cancel')}
                testID="composer-cancel"
              />
            )}
          </View>
          <Button title="发送" onPress={onSend} style={styles.send} testID="composer-send" />
        </View>
      </KeyboardTrackingView>
    </View>
  )
}

// Text areas of browsers do not grow by themselves.
const GROWS: object = { fieldSizing: 'content' }

const useStyles = createStyles(({ colors, fonts }) => ({
  place: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  ground: {
    borderTopWidth: 1,
    borderTopColor: colors.entryLine,
    backgroundColor: colors.entryPanel,
  },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8, padding: 8, paddingLeft: 12 },
  box: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    borderRadius: 22,
    backgroundColor: colors.entryInner,
  },
  input: {
    ...fonts.title,
    flex: 1,
    maxHeight: 120,
    paddingVertical: 12,
    paddingLeft: 16,
    paddingRight: 12,
  },
  send: { minHeight: 44 },
}))
