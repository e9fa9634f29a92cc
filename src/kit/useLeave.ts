import { useNavigation } from '@react-navigation/native'

/** Leaves the screen, unless the user has done so already. */
export function useLeave(): () => void {
  const navigation = useNavigation()
  return () => {
    if (navigation.isFocused() && navigation.canGoBack()) navigation.goBack()
  }
}
