/*
 * Opens the ranking screen for a label's row, with parameters `readCollectedRank` derives from it.
 */
import { readCollectedRank } from '@/services/platform-posts'
import type { UserLabel } from '@/types/record'
import { navigation } from '@/utils/navigation'

export const openCollectedRank = (row: UserLabel): void =>
  navigation.navigate('RankDetail', readCollectedRank(row))
