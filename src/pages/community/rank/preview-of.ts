import type { RankEntry } from '@/types/platform'
import type { PreviewWork } from '@/types/search'

/**
 * A ranking's work as the preview takes it. Its catalogue and its number there belong together: the
 * record that is made of it is found again by both.
 */
export function previewOf({ originList, ...work }: RankEntry): PreviewWork {
  const [first] = originList
  if (!work.origin && first) return { ...work, did: first.id, origin: first.origin }
  return { ...work, did: work.did || work.id }
}
