import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { formatTextValue } from '@/views/work-preview/work-text'

/** The app itself used to write this for lack of a synopsis. */
const PLACEHOLDER = /^正在接入中\.{3,}$/

/** How much of a long synopsis shows while it is folded. */
export const SYNOPSIS_COLLAPSED_LINES = 4
const LONG_WEIGHT = 80
/** A Latin letter takes about half of the room of a Chinese character. */
const NARROW_WEIGHT = 0.52

export function cleanDescription(
  detail: CatalogueDetail | null = {},
  work: PreviewWork = {},
): string {
  const texts = [detail?.desc, work.description, work.desc].map((text) =>
    formatTextValue(text).replace(PLACEHOLDER, ''),
  )
  return texts.find(Boolean) ?? ''
}

/** Whether the synopsis is folded at first. */
export function isLongSynopsis(value: unknown): boolean {
  const text = formatTextValue(value)
  if (text.split(/\r?\n/).length > SYNOPSIS_COLLAPSED_LINES) return true
  let weight = 0
  for (const character of text) {
    weight += character.charCodeAt(0) > 127 ? 1 : NARROW_WEIGHT
    if (weight > LONG_WEIGHT) return true
  }
  return false
}
