import { ORIGIN_NAMES } from '@/constants/origins'
import type { ItemType } from '@/types/item'
import type { MediaType } from '@/types/search'
import { isOtherKind } from './media-type'

/** What tells a work from all others: its number, who gave it, and what it is. */
export interface WorkIdentity {
  did?: string | number
  /** The catalogue's code. Works typed in by hand have "local", their owner's id or nothing. */
  origin?: string
  type?: ItemType
  mediaType?: MediaType
  /** Records hold the media type here. */
  tickets?: { mediaType?: MediaType }
}

const catalogueOf = (origin = ''): string =>
  origin !== 'local' && ORIGIN_NAMES.has(origin) ? origin : ''

const kindOf = ({ mediaType, tickets }: WorkIdentity): MediaType | undefined =>
  mediaType ?? tickets?.mediaType

const differ = (a: unknown, b: unknown): boolean => Boolean(a && b) && a !== b

/**
 * Whether two descriptions are of one work. Its title may have been typed anew, its number stays; but
 * catalogues number their works each on their own, and films apart from series.
 */
export function isSameWork(a: WorkIdentity, b: WorkIdentity): boolean {
  const numbered = Boolean(a.did) && String(a.did) === String(b.did ?? '')
  if (!numbered || isOtherKind(kindOf(a), kindOf(b))) return false
  const [one, other] = [catalogueOf(a.origin), catalogueOf(b.origin)]
  return one && other ? one === other : !differ(a.type, b.type)
}
