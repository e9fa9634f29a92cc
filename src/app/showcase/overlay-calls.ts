import { type TextKey, t } from '@/i18n/i18n'
import { ActionSheet, Alert, CommentInput, Confirm, PermissionDialog } from '@/utils/overlays'
import { sleep } from '@/utils/timing'
import { showLoading, showMsg, updateLoading } from '@/utils/toast'

/** Takes what an overlay answered. */
export type Report = (answer: unknown) => void

type Calls = Record<string, [state: TextKey, call: (report: Report) => unknown]>

const YEARS = Array.from({ length: 24 }, (_none, index) => `${2026 - index}`)

/** What the global handles can show, each by the test id of its row. */
export const CALLS: Record<string, Calls> = {
  Alert: {
    alert: [
      'showcase_alert',
      (report) =>
        Alert.show({
          title: t('record_delete_msg'),
          message: t('record_delete_alert'),
          onCancel: () => report('cancel'),
          onConfirm: () => report('confirm'),
        }),
    ],
    'alert-long': [
      'showcase_alert_long',
      () =>
        Alert.show({
          title: t('weread_reset_confirm_title'),
          message: t('showcase_sentence').repeat(20),
        }),
    ],
    'alert-two': [
      'showcase_alert_two',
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
      'showcase_alert_three',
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
      'showcase_alert_again',
      (report) =>
        Alert.show({
          title: '1',
          onConfirm: () => Alert.show({ title: '2', onConfirm: () => report('second') }),
        }),
    ],
  },
  Confirm: {
    prompt: [
      'showcase_prompt',
      (report) =>
        Confirm.show({
          title: t('rename'),
          content: t('showcase_title_short'),
          onConfirm: report,
          onCancel: (text) => report(`cancel ${text}`),
        }),
    ],
    'prompt-number': [
      'showcase_prompt_number',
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
      'showcase_actions_plain',
      (report) =>
        ActionSheet.show({ options: [t('edit'), t('rename'), t('delete')], onPress: report }),
    ],
    'actions-pairs': [
      'showcase_actions_pairs',
      (report) =>
        ActionSheet.show({
          title: t('entry_exit'),
          options: [
            [t('edit'), t('showcase_sentence')],
            [t('rename'), t('showcase_title_short')],
          ],
          onPress: report,
        }),
    ],
    'actions-marked': [
      'showcase_actions_marked',
      (report) => ActionSheet.show({ options: YEARS, selectedIndex: 20, onPress: report }),
    ],
    'actions-rich': [
      'showcase_actions_rich',
      (report) =>
        ActionSheet.show({
          options: [
            { label: t('edit'), icon: 'pencil-outline', rightIcon: 'arrow-up' },
            { label: t('rename'), icon: 'star-outline', description: t('showcase_sentence') },
            { label: t('delete'), icon: 'delete-outline', destructive: true },
          ],
          selectedIndex: 0,
          onPress: report,
        }),
    ],
    'actions-waiting': [
      'showcase_actions_waiting',
      (report) =>
        ActionSheet.show({
          options: [t('edit'), t('rename')],
          afterClose: true,
          onPress: async (index) => {
            await sleep(1000)
            report(index)
          },
        }),
    ],
    'actions-next': [
      'showcase_actions_next',
      (report) =>
        ActionSheet.show({
          options: [t('edit'), t('rename')],
          afterClose: true,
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
      'showcase_comment',
      (report) =>
        CommentInput.show({
          maxLength: 60,
          onSend: async (text) => {
            await sleep(600)
            if (text === 'fail') throw new Error('refused')
            report(text)
          },
        }),
    ],
    'permission-photos': [
      'showcase_permission_photos',
      async (report) => report(await PermissionDialog.show('photos')),
    ],
    'permission-camera': [
      'showcase_permission_camera',
      async (report) => report(await PermissionDialog.show('camera')),
    ],
  },
  'showMsg, showLoading': {
    toast: ['showcase_toast', () => showMsg(t('save_success'))],
    'toast-long': ['showcase_toast_long', () => showMsg(t('showcase_sentence'))],
    'toast-two': [
      'showcase_toast_two',
      () => {
        showMsg('1')
        showMsg('2')
      },
    ],
    loading: [
      'spinner_loading',
      async (report) => {
        await showLoading(true)
        await sleep(1500)
        await showLoading(false)
        report('gone')
      },
    ],
    'loading-text': [
      'showcase_loading_text',
      async () => {
        await showLoading(true, '0 %')
        for (let done = 0; done <= 100; done += 10) {
          updateLoading(`${done} %`)
          await sleep(150)
        }
        showMsg(t('save_success'))
      },
    ],
    'loading-alert': [
      'showcase_loading_alert',
      async (report) => {
        await showLoading(true)
        Alert.show({ title: t('record_delete_confirm'), onConfirm: () => report('answered') })
      },
    ],
  },
}
