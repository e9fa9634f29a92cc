import type { SeenCode } from '@/platform/seen-code'
import { wxReadPageOf } from '@/search/sites/weread'

const ISBN = /^97[89]\d{10}$/

type CodeFamily = 'ean' | 'upc' | 'qr'

/** Devices name the kinds of codes differently: "ean13", "EAN-13". Null for kinds that nothing reads. */
export function familyOf(format: string): CodeFamily | null {
  const name = format.toLowerCase()
  return (['ean', 'upc', 'qr'] as const).find((family) => name.includes(family)) ?? null
}

function rankOf({ text, format }: SeenCode): number {
  if (familyOf(format) === 'qr') return wxReadPageOf(text.trim()) ? 1 : 3
  return ISBN.test(text) ? 0 : 2
}

/** Those that lead to a book come first: beside them there is often an advertisement. */
export const inOrder = (codes: readonly SeenCode[]): SeenCode[] =>
  [...codes].sort((a, b) => rankOf(a) - rankOf(b))
