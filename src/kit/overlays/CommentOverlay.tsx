/*
 * Asks for one comment in a sheet that stays above the keyboard. GlobalOverlay answers the
 * `CommentInput` handle and passes each showing's options and its close function to the content,
 * which keeps the text and the height of the field. Whether something has been typed is kept one
 * level higher, because the dialog around the content needs it to decide what a tap on the
 * backdrop does. Sending awaits the caller's `onSend` and closes the sheet unless that fails or
 * answers false.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Input } from '@/kit/Input'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { createStyles, useTheme } from '@/theme/styles'
import { CommentInput, type CommentInputOptions } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { GlobalOverlay } from './GlobalOverlay'

/** From here on the field says how many characters are left. */
const COUNTDOWN = 20

export function CommentOverlay() {
  const t = useText()
  // Outlives a single showing, unlike the text, so `ended` has to set it back. Otherwise the next
  // sheet would ignore taps beside it while its field is still empty.
  const [typed, setTyped] = useState(false)
  return (
    <GlobalOverlay
      handle={CommentInput}
      label={({ placeholder }) => placeholder ?? t('comment_input_placeholder')}
      bottom
      useKeyboardAvoiding
      // A tap beside it may be a slip.
      closeOnBackgroundPress={!typed}
      ended={() => setTyped(false)}
      testID="comment"
    >
      {(options, close) => <CommentContent {...options} close={close} setTyped={setTyped} />}
    </GlobalOverlay>
  )
}

function CommentContent({
  placeholder,
  maxLength = 500,
  onSend,
  close,
  setTyped,
}: CommentInputOptions & { close(): boolean; setTyped(typed: boolean): void }) {
  const styles = useStyles()
  const { colors, fonts } = useTheme()
  const t = useText()
  const [text, setText] = useState('')
  // One line high until the first measurement arrives; `maxHeight` in the styles stops the growth
  // at 120.
  const [height, setHeight] = useState(fonts.title.lineHeight)
  const { busy: sending, alone } = useAlone()
  const hint = placeholder ?? t('comment_input_placeholder')
  // Counts the text as typed, spaces at its ends included, just as the field's own limit does.
  // With the default of 500 the number appears at 480 characters, when 20 are left.
  const left = maxLength - text.length
  const empty = text.trim() === ''

  const send = () =>
    alone(async () => {
      // A rejected `onSend` is turned into false here, after the user has been told, so the sheet
      // stays open with the text for another try.
      const sent = await onSend(text.trim()).catch((error: unknown) => {
        console.warn('[comment]:', error)
        showMsg(t('submit_error'))
        return false
      })
      // Only a plain false keeps the sheet open; an `onSend` that resolves with nothing closes it
      // too.
      if (sent !== false) close()
    })

  return (
    <View style={styles.row}>
      <View style={styles.box}>
        <Input
          style={[styles.input, { height }]}
          // Text areas of browsers do not grow by themselves.
          onContentSizeChange={({ nativeEvent }) => setHeight(nativeEvent.contentSize.height)}
          value={text}
          onChangeText={(next) => {
            setText(next)
            setTyped(next.trim() !== '')
          }}
          placeholder={hint}
          accessibilityLabel={hint}
          maxLength={maxLength}
          multiline
          autoFocus
          held={sending}
          testID="comment-input"
        />
        {left <= COUNTDOWN && (
          <Text style={styles.left} testID="comment-left">
            {left}
          </Text>
        )}
      </View>
      <Press
        style={styles.send}
        onPress={() => void send()}
        disabled={empty || sending}
        accessibilityLabel={t('comment_input_send')}
        aria-busy={sending}
        testID="comment-send"
      >
        {sending ? (
          <Spinner color={colors.onBrand} />
        ) : (
          <Icon name="arrow-up" size={24} color={colors.onBrand} />
        )}
      </Press>
    </View>
  )
}

/**
 * The box is at least 44 high, like the button, so both line up while there is one line. As the
 * box grows, `flex-end` keeps the button at its lower edge.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8, paddingHorizontal: 16 },
  box: {
    flex: 1,
    minHeight: 44,
    borderRadius: 22,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 10,
    backgroundColor: colors.entryInner,
  },
  input: { maxHeight: 120 },
  left: { ...fonts.body, color: colors.quietText, textAlign: 'right' },
  send: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brand,
  },
}))
