import { readRank } from '@/services/platform-posts'
import type { UserLabel } from '@/types/record'
import { navigation } from '@/utils/navigation'

/** Opens the public ranking that the user has collected with this row. */
export function openCollectedRank({ label, content, items, options }: UserLabel): void {
  const { image, desc } = options
  navigation.navigate(
    'RankDetail',
    readRank({ id: label, title: content, list: items, image, desc }),
  )
}
