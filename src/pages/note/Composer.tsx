import { useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { KeyboardTrackingView } from '@/kit/overlays/KeyboardTrackingView'
import { useStanding } from '@/kit/useStanding'
import { onLeave } from '@/platform/leave'
import { createStyles, useTheme } from '@/theme/styles'
import { CommentField, type CommentFieldProps } from './CommentField'

interface Props extends Omit<CommentFieldProps, 'children' | 'autoFocus'> {
  /** The user turns to something else. */
  onClose: () => void
  /** Answers nobody any more; missing without a target. */
  onCancelReply?: () => void
}

/** The field for a comment above the keyboard; it goes with the keyboard. */
export function Composer({ onClose, onCancelReply, ...field }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const area = useRef<View>(null)
  const stands = useStanding(true, null)
  const close = useEffectEvent(onClose)
  useEffect(() => onLeave(area.current, () => close()), [])
  return (
    <View
      ref={area}
      style={styles.place}
      pointerEvents={stands ? 'auto' : 'box-only'}
      testID="composer"
    >
      <KeyboardTrackingView
        style={styles.ground}
        onKeyBoardChange={({ show }) => {
          if (!show) onClose()
        }}
      >
        <CommentField {...field} onReturn={field.onSend} autoFocus>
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
        </CommentField>
      </KeyboardTrackingView>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  // Over the list, which would else move under the finger.
  place: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  ground: { backgroundColor: colors.entryPanel },
}))
