import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { isLongText } from '@/utils/text'
import { formatTextValue } from '@/works/work-text'

/** The app itself used to write this for lack of a synopsis. */
const PLACEHOLDER = /^正在接入中\.{3,}$/

/** How much of a long synopsis shows while it is folded. */
export const SYNOPSIS_COLLAPSED_LINES = 4
const SHORT_SYNOPSIS = 80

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
export const isLongSynopsis = (value: unknown): boolean =>
  isLongText(formatTextValue(value), SHORT_SYNOPSIS)
