import type { UserItem, UserLabel } from '@/types/record'
import type { Covers } from './images'
import { textOf } from './text'

/** A work under its number at one catalogue. */
interface Origin {
  id: string
  origin: string
}

export interface CollectedWork extends Covers {
  id: string
  origins: Origin[]
}

/** Catalogues and the server give numbers as numbers or as texts. */
function readOrigins(list: unknown): Origin[] {
  if (!Array.isArray(list)) return []
  return list.flatMap((entry: { id?: unknown; origin?: unknown } | null) => {
    const id = textOf(entry?.id)
    return id ? [{ id, origin: textOf(entry?.origin) }] : []
  })
}

/** The works of a collected ranking, as the server wrote them. */
export const collectedWorks = ({ items }: Pick<UserLabel, 'items'>): CollectedWork[] =>
  items.map(({ id, image, customImage, originList }) => ({
    id: textOf(id),
    image: textOf(image),
    customImage: textOf(customImage),
    origins: readOrigins(originList),
  }))

/** The user's record of a work that these catalogues have, in whatever state. */
export const keptRecord = <T extends Pick<UserItem, 'did' | 'origin'>>(
  origins: readonly Origin[],
  own: readonly T[],
): T | undefined =>
  own.find((item) => origins.some(({ id, origin }) => id === item.did && origin === item.origin))

export const isDone = (
  { origins }: CollectedWork,
  own: readonly Pick<UserItem, 'did' | 'origin'>[],
): boolean => keptRecord(origins, own) !== undefined
