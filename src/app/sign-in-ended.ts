import { ownWords, type Words } from '@/i18n/own-words'
import { askToSignIn } from '@/kit/ask-to-sign-in'

const TITLE: Words = {
  en: 'Please log in again',
  zh_cn: '请重新登录',
  zh_tw: '請重新登入',
}
const REASON: Words = {
  en: 'Your login has ended, as it does when the password is changed. Your record stays on this device, unsynced changes too.',
  zh_cn: '登录已失效，例如密码已被修改。记录仍保留在本机，包括尚未同步的修改',
  zh_tw: '登入已失效，例如密碼已被修改。記錄仍保留在本機，包括尚未同步的修改',
}

/** The record has just left the screen: whoever sees that must know why, and that it is not lost. */
export const tellSignInEnded = (): void => askToSignIn(ownWords(TITLE), ownWords(REASON))
