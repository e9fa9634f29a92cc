/*
 * Lists sample calls of the app's global overlays and messages, grouped by the handle they use.
 * Each entry pairs a description with a function that opens something when it is run and passes
 * the user's answer to `report`. Nothing opens while the table is built. The translated texts are
 * looked up inside the functions, so they follow the language at the time of the call.
 */
import { t } from '@/i18n/i18n'
import { ActionSheet, Alert, CommentInput, Confirm, PermissionDialog } from '@/utils/overlays'
import { sleep } from '@/utils/timing'
import { showLoading, showMsg, updateLoading } from '@/utils/toast'
import { SENTENCE, TITLE } from './samples'

/** Takes what an overlay answered. */
export type Report = (answer: unknown) => void

/**
 * The result is `unknown` so that plain and async functions both fit. Answers come through
 * `report`, not through the returned value.
 */
type Calls = Record<string, [state: string, call: (report: Report) => unknown]>

/**
 * Counts down from 2026 to 2003. The marked choice at index 20 is therefore 2006, far enough down
 * that the list has to be scrolled to it.
 */
const YEARS = Array.from({ length: 24 }, (_none, index) => `${2026 - index}`)

/** What the global handles can show, each by the test id of its row. */
export const CALLS: Record<string, Calls> = {
  Alert: {
    alert: [
      'With a message',
      (report) =>
        Alert.show({
          title: t('record_delete_msg'),
          message: t('record_delete_alert'),
          onCancel: () => report('cancel'),
          // Wrapped in a function so that a fixed word is reported, whatever arguments the alert
          // may pass.
          onConfirm: () => report('confirm'),
        }),
    ],
    'alert-long': [
      'With a long one',
      () =>
        Alert.show({
          title: t('weread_reset_confirm_title'),
          message: SENTENCE.repeat(20),
        }),
    ],
    'alert-two': [
      'With two buttons of its own',
      (report) =>
        Alert.show({
          title: t('entry_exit'),
          buttons: [
            { text: t('entry_keep') },
            { text: t('entry_discard'), style: 'destructive', onPress: () => report('discard') },
          ],
        }),
    ],
    'alert-three': [
      'With three',
      (report) =>
        Alert.show({
          title: t('entry_exit'),
          buttons: [
            { text: t('entry_keep') },
            { text: t('entry_discard'), style: 'destructive', onPress: () => report('discard') },
            { text: t('entry_leave'), style: 'primary', onPress: () => report('save') },
          ],
        }),
    ],
    'alert-again': [
      'One after the other',
      (report) =>
        Alert.show({
          title: '1',
          // The second alert is requested from the first one's handler, through the same handle.
          // Only confirming the second is reported; cancelling either reports nothing.
          onConfirm: () => Alert.show({ title: '2', onConfirm: () => report('second') }),
        }),
    ],
  },
  Confirm: {
    prompt: [
      'With a text to begin with',
      (report) =>
        Confirm.show({
          title: t('rename'),
          content: TITLE,
          onConfirm: report,
          // Cancelling hands over the text as well. The prefix tells it from a confirmation, which
          // passes its text to `report` unchanged.
          onCancel: (text) => report(`cancel ${text}`),
        }),
    ],
    'prompt-number': [
      'For a number of four digits',
      (report) =>
        Confirm.show({
          title: t('rename'),
          keyboardType: 'number-pad',
          maxLength: 4,
          onConfirm: report,
        }),
    ],
  },
  ActionSheet: {
    'actions-plain': [
      'Texts',
      (report) =>
        ActionSheet.show({ options: [t('edit'), t('rename'), t('delete')], onPress: report }),
    ],
    'actions-pairs': [
      'With a title and second lines',
      (report) =>
        ActionSheet.show({
          title: t('entry_exit'),
          options: [
            [t('edit'), SENTENCE],
            [t('rename'), TITLE],
          ],
          onPress: report,
        }),
    ],
    'actions-marked': [
      'A long list at the present choice',
      (report) => ActionSheet.show({ options: YEARS, selectedIndex: 20, onPress: report }),
    ],
    'actions-rich': [
      'With icons',
      (report) =>
        ActionSheet.show({
          options: [
            { label: t('edit'), icon: 'pencil-outline', rightIcon: 'arrow-up' },
            { label: t('rename'), icon: 'star-outline', description: SENTENCE },
            { label: t('delete'), icon: 'delete-outline', destructive: true },
          ],
          selectedIndex: 0,
          onPress: report,
        }),
    ],
    'actions-waiting': [
      'Open until its work is done',
      (report) =>
        ActionSheet.show({
          options: [t('edit'), t('rename')],
          afterClose: true,
          // Returns a promise that takes a second, which is the work the sheet is described as
          // staying open for. The index is reported only at its end.
          onPress: async (index) => {
            await sleep(1000)
            report(index)
          },
        }),
    ],
    'actions-next': [
      'One in the place of the other',
      (report) =>
        ActionSheet.show({
          options: [t('edit'), t('rename')],
          afterClose: true,
          // Opens the next sheet from within the first one's handler. Choosing the first option
          // and then the second reports "first 0" and later "second 1".
          onPress: (index) => {
            report(`first ${index}`)
            ActionSheet.show({
              options: [t('delete'), t('cancel')],
              onPress: (next) => report(`second ${next}`),
            })
          },
        }),
    ],
  },
  'CommentInput, PermissionDialog': {
    comment: [
      'A comment; “fail” is refused',
      (report) =>
        CommentInput.show({
          maxLength: 60,
          // Throwing makes the returned promise reject, which is how a refusal is signalled;
          // `report` is then not reached. The comparison is exact, so "Fail" goes through. The 600
          // ms stand in for the time that sending takes.
          onSend: async (text) => {
            await sleep(600)
            if (text === 'fail') throw new Error('refused')
            report(text)
          },
        }),
    ],
    'permission-photos': [
      'Access to photos',
      async (report) => report(await PermissionDialog.show('photos')),
    ],
    'permission-camera': [
      'Access to the camera',
      async (report) => report(await PermissionDialog.show('camera')),
    ],
  },
  'showMsg, showLoading': {
    toast: ['A message', () => showMsg(t('save_success'))],
    'toast-long': ['A long one', () => showMsg(SENTENCE)],
    'toast-two': [
      'Two at once',
      () => {
        // Both calls run in one go with no wait between them, so the second message comes while
        // the first is still fresh.
        showMsg('1')
        showMsg('2')
      },
    ],
    loading: [
      'Loading',
      async (report) => {
        // Each step waits for the one before: the 1500 ms start once the call that shows the
        // loading has settled, and "gone" is reported after the call that ends it has.
        await showLoading(true)
        await sleep(1500)
        await showLoading(false)
        report('gone')
      },
    ],
    'loading-text': [
      'Loading with progress, then a message',
      async () => {
        await showLoading(true, '0 %')
        // Goes from 0 to 100 in tens, both ends included: eleven updates at 150 ms each, about
        // 1.65 seconds in all.
        for (let done = 0; done <= 100; done += 10) {
          updateLoading(`${done} %`)
          await sleep(150)
        }
        // Follows the last update without a `showLoading(false)` in between, so this sample shows
        // a message meeting a loading that has not been ended.
        showMsg(t('save_success'))
      },
    ],
    'loading-alert': [
      'An alert above it',
      async (report) => {
        await showLoading(true)
        // Requested after the loading has been shown and with no call that ends it. Only
        // confirming is reported.
        Alert.show({ title: t('record_delete_confirm'), onConfirm: () => report('answered') })
      },
    ],
    'loading-below': [
      'An alert that stays longer',
      async () => {
        await showLoading(true)
        Alert.show({ title: t('record_delete_confirm') })
        // Gives a second in which both are up. The loading then ends by itself, and an alert not
        // yet answered has to outlast it.
        await sleep(1000)
        await showLoading(false)
      },
    ],
    'loading-next': [
      'An alert at its end',
      async () => {
        await showLoading(true)
        // Ends the loading with no pause after its start. The alert waits for that end, unlike in
        // the sample before, where it is requested while the loading is still on.
        await showLoading(false)
        Alert.show({ title: t('record_delete_confirm') })
      },
    ],
  },
}
