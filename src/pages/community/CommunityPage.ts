import type { Ref } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type { RecordListRef } from '@/kit/lists/useListTop'

/** What the pages of the Community tab get from it. */
export interface CommunityPageProps {
  /** Neither another tab nor another screen covers it. */
  inSight: boolean
  ref?: Ref<RecordListRef>
}

const TAB_BAR_ROOM = 80

/** The room around a list over whose end the tabs float. */
export const useListSpace = () => ({
  paddingTop: 10,
  paddingBottom: TAB_BAR_ROOM + useSafeAreaInsets().bottom,
})
