import { NavigationContext } from '@react-navigation/native'
import { use, useLayoutEffect } from 'react'

/** Names the screen to the browser's tab and to screen readers. */
export function useScreenTitle(title: string): void {
  const navigation = use(NavigationContext)
  useLayoutEffect(() => {
    if (title) navigation?.setOptions({ title })
  }, [navigation, title])
}
