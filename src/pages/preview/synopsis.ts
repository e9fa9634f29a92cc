import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { isLongText } from '@/utils/text'
import { realDesc } from '@/works/work-detail'
import { formatTextValue } from '@/works/work-text'

/** How much of a long synopsis shows while it is folded. */
export const SYNOPSIS_COLLAPSED_LINES = 4
const SHORT_SYNOPSIS = 80

export function cleanDescription(
  detail: CatalogueDetail | null = {},
  work: PreviewWork = {},
): string {
  const texts = [detail?.desc, work.description, work.desc].map((text) =>
    realDesc(formatTextValue(text)),
  )
  return texts.find(Boolean) ?? ''
}

/** Whether the synopsis is folded at first. */
export const isLongSynopsis = (value: unknown): boolean =>
  isLongText(formatTextValue(value), SHORT_SYNOPSIS)
