import { BackHandler } from 'react-native'

/**
 * The system's back action: the Android key or gesture, the browser's button. The listener that
 * came last is asked first; true means that it took the action.
 */
export function onBack(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener)
  return () => subscription.remove()
}
