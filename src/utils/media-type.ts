import type { MediaType } from '@/types/search'

/** A catalogue numbers films and series apart, so the same id may stand for one of each. */
export const isOtherKind = (a: MediaType | undefined, b: MediaType | undefined): boolean =>
  a !== undefined && b !== undefined && a !== b
