import type { PickedImage } from '@/platform/picked-image'
import type { SearchHit } from '@/types/search'
import { type Covers, getImageUrl } from '@/utils/images'

/** A cover that can be chosen. */
export interface CoverCandidate extends Covers {
  /** The code of where it is from; "local" for the user's own. */
  origin: string
  /** The picture from the photo library that it shows. */
  photo?: PickedImage
}

interface Covered extends Covers {
  origin: string
}

/** The record's own covers: the one that the user chose, and the catalogue's. */
export function ownCovers({ image, customImage, origin }: Covered): CoverCandidate[] {
  const covers: CoverCandidate[] = []
  if (customImage && customImage !== image) covers.push({ customImage, origin: 'local' })
  if (image) covers.push({ image, origin })
  return covers
}

/** From here on it is another work. */
const MOST_DISTANCE = 6

/** The covers of works with nearly the same title, each once. */
export function foundCovers(
  hits: readonly (SearchHit & { distance: number })[],
  current: string,
): CoverCandidate[] {
  const seen = new Set([current, ''])
  return hits.flatMap(({ image, origin, distance }) => {
    const address = getImageUrl({ image })
    if (distance >= MOST_DISTANCE || seen.has(address)) return []
    seen.add(address)
    return [{ image, origin }]
  })
}

/** The file ending of a picture's address. */
export const extensionOf = (address: string): string =>
  /\.([a-z0-9]{2,5})$/i.exec(
    address.replace(/[?#].*$/s, '').replace(/^https?:\/\/[^/]*/i, ''),
  )?.[1] ?? 'jpg'
