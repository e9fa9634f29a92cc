import { useNavigation } from '@react-navigation/native'

/**
 * Leaves the screen, and answers whether it did: the user may have left it already, or be looking at
 * another one that lies over it.
 */
export function useLeave(): () => boolean {
  const navigation = useNavigation()
  return () => {
    const leaves = navigation.isFocused() && navigation.canGoBack()
    if (leaves) navigation.goBack()
    return leaves
  }
}
