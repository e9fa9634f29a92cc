import { useEffect, useEffectEvent, useRef } from 'react'
import { type TextInput, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { ClearButton } from '@/kit/ClearButton'
import { KeyboardTrackingView } from '@/kit/overlays/KeyboardTrackingView'
import { useStanding } from '@/kit/useStanding'
import { onLeave } from '@/platform/leave'
import { createStyles } from '@/theme/styles'
import { CommentField, type CommentFieldProps } from './CommentField'
import type { ReplyTarget } from './threads'

interface Props extends Omit<CommentFieldProps, 'children' | 'autoFocus' | 'inputRef'> {
  target: ReplyTarget | null
  /** The user turns to something else. */
  onClose: () => void
  /** Answers nobody any more; missing without a target. */
  onCancelReply?: () => void
}

/** The field for a comment above the keyboard; it goes with the keyboard. */
export function Composer({ target, onClose, onCancelReply, ...field }: Props) {
  const styles = useStyles()
  const t = useText()
  const area = useRef<View>(null)
  const stands = useStanding(true, null)
  const close = useEffectEvent(onClose)
  useEffect(() => onLeave(area.current, () => close()), [])

  const input = useRef<TextInput>(null)
  // Who turns to another comment in the list goes on writing.
  // biome-ignore lint/correctness/useExhaustiveDependencies: at every new target
  useEffect(() => input.current?.focus(), [target])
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
        <CommentField {...field} onReturn={field.onSend} inputRef={input} autoFocus>
          {onCancelReply && (
            <ClearButton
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
