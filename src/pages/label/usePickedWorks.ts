import { useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'
import type { UserItem } from '@/types/record'
import type { Managed } from '@/views/manage/useManaged'

/** Puts the works that the picker hands back before those that are shown, ready to be saved. */
export function usePickedWorks(
  works: Managed<UserItem>,
  callbackData: UserItem[] | undefined,
): void {
  const navigation = useNavigation()
  const ready = works.rows !== undefined
  const take = useEffectEvent((picked: readonly UserItem[]) => {
    const shown = works.rows ?? []
    const known = new Set(shown.map(({ id }) => id))
    works.arrange([...picked.filter(({ id }) => !known.has(id)), ...shown])
    navigation.setParams({ callbackData: undefined })
  })
  useEffect(() => {
    if (ready && callbackData) take(callbackData)
  }, [ready, callbackData])
}
