import { t } from '@/i18n/i18n'
import { ownWords, type Words } from '@/i18n/own-words'
import { ActionSheet, Alert, CommentInput, Confirm, PermissionDialog } from '@/utils/overlays'
import { sleep } from '@/utils/timing'
import { showLoading, showMsg, updateLoading } from '@/utils/toast'
import { SENTENCE, TITLES } from './samples'

/** Takes what an overlay answered. */
export type Report = (answer: unknown) => void

type Calls = Record<string, [state: Words, call: (report: Report) => unknown]>

const YEARS = Array.from({ length: 24 }, (_none, index) => `${2026 - index}`)

/** What the global handles can show, each by the test id of its row. */
export const CALLS: Record<string, Calls> = {
  Alert: {
    alert: [
      { en: 'With a message', zh_cn: '带说明', zh_tw: '帶說明' },
      (report) =>
        Alert.show({
          title: t('record_delete_msg'),
          message: t('record_delete_alert'),
          onCancel: () => report('cancel'),
          onConfirm: () => report('confirm'),
        }),
    ],
    'alert-long': [
      { en: 'With a long one', zh_cn: '说明很长', zh_tw: '說明很長' },
      () =>
        Alert.show({
          title: t('weread_reset_confirm_title'),
          message: ownWords(SENTENCE).repeat(20),
        }),
    ],
    'alert-two': [
      { en: 'With two buttons of its own', zh_cn: '两个自定义按钮', zh_tw: '兩個自訂按鈕' },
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
      { en: 'With three', zh_cn: '三个自定义按钮', zh_tw: '三個自訂按鈕' },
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
      { en: 'One after the other', zh_cn: '接连两个', zh_tw: '接連兩個' },
      (report) =>
        Alert.show({
          title: '1',
          onConfirm: () => Alert.show({ title: '2', onConfirm: () => report('second') }),
        }),
    ],
  },
  Confirm: {
    prompt: [
      { en: 'With a text to begin with', zh_cn: '带初始文字', zh_tw: '帶初始文字' },
      (report) =>
        Confirm.show({
          title: t('rename'),
          content: ownWords(TITLES.short),
          onConfirm: report,
          onCancel: (text) => report(`cancel ${text}`),
        }),
    ],
    'prompt-number': [
      { en: 'For a number of four digits', zh_cn: '四位数字', zh_tw: '四位數字' },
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
      { en: 'Texts', zh_cn: '纯文字选项', zh_tw: '純文字選項' },
      (report) =>
        ActionSheet.show({ options: [t('edit'), t('rename'), t('delete')], onPress: report }),
    ],
    'actions-pairs': [
      { en: 'With a title and second lines', zh_cn: '带标题和第二行', zh_tw: '帶標題和第二行' },
      (report) =>
        ActionSheet.show({
          title: t('entry_exit'),
          options: [
            [t('edit'), ownWords(SENTENCE)],
            [t('rename'), ownWords(TITLES.short)],
          ],
          onPress: report,
        }),
    ],
    'actions-marked': [
      {
        en: 'A long list at the present choice',
        zh_cn: '长列表，定位到当前选项',
        zh_tw: '長列表，定位到目前選項',
      },
      (report) => ActionSheet.show({ options: YEARS, selectedIndex: 20, onPress: report }),
    ],
    'actions-rich': [
      { en: 'With icons', zh_cn: '带图标', zh_tw: '帶圖示' },
      (report) =>
        ActionSheet.show({
          options: [
            { label: t('edit'), icon: 'pencil-outline', rightIcon: 'arrow-up' },
            { label: t('rename'), icon: 'star-outline', description: ownWords(SENTENCE) },
            { label: t('delete'), icon: 'delete-outline', destructive: true },
          ],
          selectedIndex: 0,
          onPress: report,
        }),
    ],
    'actions-waiting': [
      { en: 'Open until its work is done', zh_cn: '完成操作后才关闭', zh_tw: '完成操作後才關閉' },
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
      { en: 'One in the place of the other', zh_cn: '原位换成下一个', zh_tw: '原位換成下一個' },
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
      {
        en: 'A comment; “fail” is refused',
        zh_cn: '评论；输入 fail 会发送失败',
        zh_tw: '評論；輸入 fail 會傳送失敗',
      },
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
      { en: 'Access to photos', zh_cn: '相册权限', zh_tw: '相簿權限' },
      async (report) => report(await PermissionDialog.show('photos')),
    ],
    'permission-camera': [
      { en: 'Access to the camera', zh_cn: '相机权限', zh_tw: '相機權限' },
      async (report) => report(await PermissionDialog.show('camera')),
    ],
  },
  'showMsg, showLoading': {
    toast: [{ en: 'A message', zh_cn: '提示', zh_tw: '提示' }, () => showMsg(t('save_success'))],
    'toast-long': [
      { en: 'A long one', zh_cn: '较长的提示', zh_tw: '較長的提示' },
      () => showMsg(ownWords(SENTENCE)),
    ],
    'toast-two': [
      { en: 'Two at once', zh_cn: '连续两条', zh_tw: '連續兩則' },
      () => {
        showMsg('1')
        showMsg('2')
      },
    ],
    loading: [
      { en: 'Loading', zh_cn: '加载中', zh_tw: '載入中' },
      async (report) => {
        await showLoading(true)
        await sleep(1500)
        await showLoading(false)
        report('gone')
      },
    ],
    'loading-text': [
      {
        en: 'Loading with progress, then a message',
        zh_cn: '加载进度，完成后提示',
        zh_tw: '載入進度，完成後提示',
      },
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
      { en: 'An alert above it', zh_cn: '加载时弹出对话框', zh_tw: '載入時彈出對話框' },
      async (report) => {
        await showLoading(true)
        Alert.show({ title: t('record_delete_confirm'), onConfirm: () => report('answered') })
      },
    ],
  },
}
