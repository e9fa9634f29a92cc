import { ownWords, type Words } from '@/i18n/own-words'

const TOO_LARGE: Words = {
  en: 'Too large to be saved. Pictures take the most room: use fewer or smaller ones.',
  zh_cn: '内容过大，无法保存。图片最占空间，请减少或缩小图片。',
  zh_tw: '內容過大，無法儲存。圖片最占空間，請減少或縮小圖片。',
}

const KEPT_HERE: Words = {
  en: 'A record is too large to synchronise and stays on this device. Take some pictures out of it.',
  zh_cn: '有一条记录过大，无法同步，仅保留在本机。请删减其中的图片。',
  zh_tw: '有一筆記錄過大，無法同步，僅保留在本機。請刪減其中的圖片。',
}

export const keptHereMessage = (): string => ownWords(KEPT_HERE)

/** The server would refuse the row, so nothing was written. The message is for the user. */
export class RowTooLarge extends Error {
  constructor() {
    super(ownWords(TOO_LARGE))
  }
}
