import { textOf } from '@/utils/text'

/** A text or a picture of a card, which draws it only when it is visible. */
export interface Slot {
  visible: boolean
  text: string
}

export function slotOf(value: unknown): Slot {
  const text = textOf(value).trim()
  return { visible: text !== '', text }
}
