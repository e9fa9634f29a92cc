/*
 * Puts a button on the page for each overlay and shows what came back from it. Overlays called
 * through global handles stand in CALLS and get a report function, whose argument ends up as text
 * in the answer line. Overlays rendered as components are listed in SHEETS and share one open
 * name, so at most one of them is visible. Their dismissals are counted apart from closings by
 * their own buttons. At the bottom, a tracked text field reports the keyboard in the same answer
 * line.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { Button } from '@/components/Button'
import { BottomSheet } from '@/components/overlays/BottomSheet'
import { Dialog } from '@/components/overlays/Dialog'
import { KeyboardTrackingView } from '@/components/overlays/KeyboardTrackingView'
import { PickerAction, PickerBar } from '@/components/overlays/PickerBar'
import { SheetIconButton } from '@/components/overlays/SheetHeader'
import { Text } from '@/components/Text'
import { TextField } from '@/components/TextField'
import { t } from '@/i18n/i18n'
import { points } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { ActionSheet, Alert, CommentInput, Confirm, PermissionDialog } from '@/utils/overlays'
import { sleep } from '@/utils/timing'
import { showLoading, showMsg, updateLoading } from '@/utils/toast'

/**
 * Repeated 20 or 60 times below to get texts too long for the screen.
 */
const SENTENCE = '这是一段比较长的说明文字，用来检查换行、行距和最大高度。'
/**
 * Runs backwards from 2026 to 2003; the entry marked further down, index 20, is 2006 and lies far
 * down the list.
 */
const YEARS = Array.from({ length: 24 }, (_none, index) => `${2026 - index}`)

/** What the global handles can show, by the test id of the button; each reports what was answered. */
const CALLS: Record<string, (report: (answer: unknown) => void) => unknown> = {
  // The texts are looked up inside each function, thus when the button is pressed and not when the
  // module loads.
  alert: (report) =>
    Alert.show({
      title: t('record_delete_msg'),
      message: t('record_delete_alert'),
      onCancel: () => report('cancel'),
      onConfirm: () => report('confirm'),
    }),
  'alert-short': (report) =>
    Alert.show({ title: t('record_delete_confirm'), onConfirm: () => report('confirm') }),
  'alert-long': () =>
    Alert.show({ title: t('weread_reset_confirm_title'), message: SENTENCE.repeat(20) }),
  'alert-two': (report) =>
    Alert.show({
      title: t('entry_exit'),
      buttons: [
        { text: t('entry_keep') },
        { text: t('entry_discard'), style: 'destructive', onPress: () => report('discard') },
      ],
    }),
  'alert-three': (report) =>
    Alert.show({
      title: t('entry_exit'),
      buttons: [
        { text: t('entry_keep') },
        { text: t('entry_discard'), style: 'destructive', onPress: () => report('discard') },
        { text: t('entry_leave'), style: 'primary', onPress: () => report('save') },
      ],
    }),
  'alert-again': (report) =>
    Alert.show({
      title: 'First',
      // The second alert is asked for from within the first one's own answer, so the handle is
      // used again while the first call is still being dealt with. Only the second reports.
      onConfirm: () => Alert.show({ title: 'Second', onConfirm: () => report('second') }),
    }),
  // Confirming reports the bare text and cancelling puts "cancel" before it, so the two can be
  // told apart even when the text was not changed.
  prompt: (report) =>
    Confirm.show({
      title: t('rename'),
      content: '想读',
      onConfirm: report,
      onCancel: (text) => report(`cancel ${text}`),
    }),
  'prompt-number': (report) =>
    Confirm.show({
      title: t('rename'),
      keyboardType: 'number-pad',
      maxLength: 4,
      onConfirm: report,
    }),
  'actions-plain': (report) =>
    ActionSheet.show({ options: [t('edit'), t('rename'), t('delete')], onPress: report }),
  'actions-pairs': (report) =>
    ActionSheet.show({
      title: t('entry_exit'),
      options: [
        [t('edit'), SENTENCE],
        [t('rename'), 'Second line'],
      ],
      onPress: report,
    }),
  'actions-marked': (report) =>
    ActionSheet.show({ options: YEARS, selectedIndex: 20, onPress: report }),
  'actions-rich': (report) =>
    ActionSheet.show({
      options: [
        { label: t('edit'), icon: 'pencil-outline', rightIcon: 'arrow-up' },
        { label: t('rename'), icon: 'star-outline', description: SENTENCE },
        { label: t('delete'), icon: 'delete-outline', destructive: true },
      ],
      selectedIndex: 0,
      onPress: report,
    }),
  'actions-waiting': (report) =>
    ActionSheet.show({
      options: [t('edit'), t('rename')],
      afterClose: true,
      // Answers a full second after the choice, which leaves time to see what the sheet does with
      // afterClose and a promise that is still pending.
      onPress: async (index) => {
        await sleep(1000)
        report(index)
      },
    }),
  comment: (report) =>
    CommentInput.show({
      maxLength: 60,
      // Sending takes 600 ms. The text "fail" then makes the promise reject and nothing is
      // reported; any other text is reported once the wait is over.
      onSend: async (text) => {
        await sleep(600)
        if (text === 'fail') throw new Error('refused')
        report(text)
      },
    }),
  'permission-photos': async (report) => report(await PermissionDialog.show('photos')),
  'permission-camera': async (report) => report(await PermissionDialog.show('camera')),
  toast: () => showMsg(t('save_success')),
  'toast-long': () => showMsg(SENTENCE + SENTENCE),
  'toast-two': () => {
    // Two messages in the same turn, with no wait between them, to see how the second one treats
    // the first.
    showMsg('1')
    showMsg('2')
  },
  // Each step is awaited, so "gone" is reported only after the call that ends the loading has
  // settled, not when the 1.5 seconds are up.
  loading: async (report) => {
    await showLoading(true)
    await sleep(1500)
    await showLoading(false)
    report('gone')
  },
  'loading-text': async () => {
    await showLoading(true, '0 %')
    // Both ends are included: eleven updates from "0 %" to "100 %", 150 ms apart, about 1.65
    // seconds in all.
    for (let done = 0; done <= 100; done += 10) {
      updateLoading(`${done} %`)
      await sleep(150)
    }
    showMsg(t('save_success'))
  },
  'loading-alert': async (report) => {
    // The alert is asked for while the loading display is still on, so that both are wanted at
    // once.
    await showLoading(true)
    Alert.show({ title: 'While loading', onConfirm: () => report('answered') })
  },
}

/**
 * Each name must match a comparison with open further down, for it is also what the button stores.
 * A name without its overlay would give a button that shows nothing.
 */
const SHEETS = ['dialog', 'dialog-form', 'sheet', 'sheet-long', 'sheet-picker', 'sheet-narrow']

/** Opens every overlay in all its states. */
export function OverlayShowcase() {
  const styles = useStyles()
  const [answer, setAnswer] = useState('')
  // The name of the visible sheet; the empty string matches none of them and means closed.
  const [open, setOpen] = useState('')
  const [dismissals, setDismissals] = useState(0)
  // Shared by the form in the dialog and the tracked field at the bottom: what is typed in one
  // appears in the other, and it outlives the closing of the dialog.
  const [text, setText] = useState('')
  // Handed to the overlays as their own way of closing. The buttons inside call setOpen('')
  // instead and leave the count alone, so a rising number shows that the overlay itself asked to
  // be closed. Counting from the previous value keeps two calls in one turn from being merged into
  // one.
  const dismiss = () => {
    setOpen('')
    setDismissals((count) => count + 1)
  }
  return (
    <View style={styles.page}>
      <View style={styles.answers}>
        <Text testID="answer">{answer}</Text>
        <Text testID="dismissals">{dismissals}</Text>
      </View>
      <ScrollView contentContainerStyle={styles.buttons}>
        {SHEETS.map((name) => (
          <Button key={name} title={name} onPress={() => setOpen(name)} testID={`open-${name}`} />
        ))}
        {Object.entries(CALLS).map(([name, call]) => (
          <Button
            key={name}
            kind="secondary"
            title={name}
            onPress={() => call((given) => setAnswer(String(given)))}
            testID={`open-${name}`}
          />
        ))}
        {(['primary', 'secondary', 'destructive', 'plain'] as const).map((kind) => (
          <View key={kind} style={styles.kinds}>
            <Button kind={kind} title={kind} icon="plus" />
            <Button kind={kind} title={kind} busy />
            <Button kind={kind} title={kind} disabled />
          </View>
        ))}
      </ScrollView>

      <Dialog visible={open === 'dialog'} onDismiss={dismiss} containerStyle={styles.content}>
        <Text>{SENTENCE}</Text>
        <Button
          title="Alert"
          onPress={() => Alert.show({ title: 'Above' })}
          testID="dialog-alert"
        />
        <Button
          kind="secondary"
          title="Hide and show"
          onPress={() => {
            // Closes and opens again 100 ms later. Without the timer both updates would be batched
            // into one render with the name unchanged, and the dialog would never be hidden.
            setOpen('')
            setTimeout(() => setOpen('dialog'), 100)
          }}
          testID="dialog-toggle"
        />
      </Dialog>
      <Dialog
        visible={open === 'dialog-form'}
        onDismiss={dismiss}
        containerStyle={styles.content}
        useKeyboardAvoiding
        closeOnBackgroundPress={false}
      >
        <TextField label="Name" value={text} onChangeText={setText} autoFocus testID="form-name" />
        <Button title="OK" onPress={() => setOpen('')} testID="form-ok" />
      </Dialog>
      <BottomSheet
        visible={open === 'sheet'}
        close={dismiss}
        title={t('rating')}
        trailing={
          <SheetIconButton
            name="refresh"
            onPress={() => showMsg('Above the sheet')}
            accessibilityLabel="Refresh"
            testID="sheet-refresh"
          />
        }
      >
        <View style={styles.content}>
          <Text>{SENTENCE}</Text>
          <Button title="Hide" onPress={() => setOpen('')} testID="sheet-hide" />
        </View>
      </BottomSheet>
      <BottomSheet
        visible={open === 'sheet-long'}
        close={dismiss}
        title={SENTENCE}
        trailing={
          <PickerAction primary onPress={() => setOpen('')}>
            {t('save')}
          </PickerAction>
        }
      >
        <ScrollView contentContainerStyle={styles.content}>
          <Text>{SENTENCE.repeat(60)}</Text>
        </ScrollView>
      </BottomSheet>
      <Dialog visible={open === 'sheet-picker'} bottom onDismiss={dismiss}>
        <PickerBar>
          <PickerAction secondary onPress={() => setOpen('')}>
            {t('cancel')}
          </PickerAction>
          <PickerAction primary disabled>
            {t('confirm')}
          </PickerAction>
        </PickerBar>
        <View style={styles.content}>
          <Text>{SENTENCE}</Text>
        </View>
      </Dialog>
      <Dialog visible={open === 'sheet-narrow'} bottom width="90%" onDismiss={dismiss}>
        <View style={styles.content}>
          <Text>{SENTENCE}</Text>
        </View>
      </Dialog>

      <KeyboardTrackingView
        onKeyBoardChange={({ show }) => setAnswer(`keyboard ${show}`)}
        style={styles.tracking}
      >
        <TextField value={text} onChangeText={setText} testID="tracking-input" />
      </KeyboardTrackingView>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1 },
  answers: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: points(16) },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 12 },
  kinds: { flexDirection: 'row', gap: 8 },
  content: { padding: 16, gap: 12 },
  tracking: { backgroundColor: colors.card, paddingHorizontal: points(12) },
}))
