import { COMMON } from '@/constants/common'
import { scale } from '@/theme/scale'
import type { HeadTab } from '@/types/head-tab'
import type { TypeKey } from '@/types/item'

/** Between two cards, in points. */
export const CARD_GAP = scale(8)
/** What is seen of the next card. */
const PEEK = scale(12)
const isTypeKey = (key: string): key is TypeKey => COMMON.TABS.some((type) => type === key)

/** The types that get a card: those that Home shows, in its order. */
export function cardTypes(headTabs: readonly HeadTab[] = []): TypeKey[] {
  if (headTabs.length === 0) return [...COMMON.TABS]
  return headTabs
    .filter(({ hidden, filter }) => !hidden && !filter)
    .map(({ key }) => key)
    .filter(isTypeKey)
}

/**
 * Cards that all fit share the strip; otherwise the next one peeks in at its end. Two always fit,
 * more only when each has the least width.
 */
export function cardWidth(strip: number, cards: number, least: number): number {
  const shown = Math.min(cards, Math.max(2, Math.floor(strip / least)))
  const peek = cards > shown ? PEEK : 0
  return Math.max(0, (strip - CARD_GAP * (shown - 1) - peek) / shown)
}
