import { useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'

/** Takes what a picker has left in a parameter of this screen, and clears it there. */
export function useHandedBack<T>(
  name: string,
  value: T | undefined,
  take: (value: T) => void,
): void {
  const navigation = useNavigation()
  const takeOnce = useEffectEvent((handed: T) => {
    take(handed)
    navigation.setParams({ [name]: undefined })
  })
  useEffect(() => {
    if (value !== undefined) takeOnce(value)
  }, [value])
}
