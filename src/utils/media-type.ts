import type { MediaType } from '@/types/search'

/** A catalogue numbers films and series apart, so the same id may stand for one of each. */
export const isOtherKind = (a: MediaType | undefined, b: MediaType | undefined): boolean =>
  a !== undefined && b !== undefined && a !== b

interface NumberedWork {
  id: string
  /** The catalogue's id. */
  did: string
  mediaType?: MediaType
}

/** Whether two records are of one work. Its title may have been typed anew, its number stays. */
export const isSameWork = (a: NumberedWork, b: NumberedWork): boolean =>
  a.id === b.id || (a.did !== '' && a.did === b.did && !isOtherKind(a.mediaType, b.mediaType))
