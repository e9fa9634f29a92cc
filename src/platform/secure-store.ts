import * as SecureStore from 'expo-secure-store'
import { AppState } from 'react-native'
import { readBehindLock } from './behind-lock'
import { keptWithApp } from './kept-with-app'
import { kvStore } from './kv-store'

const phone = {
  get: (name: string): Promise<string | null> => SecureStore.getItemAsync(name),
  set: (name: string, value: string): Promise<void> =>
    SecureStore.setItemAsync(name, value, {
      keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK,
    }),
  remove: (name: string): Promise<void> => SecureStore.deleteItemAsync(name),
}

/** Only an unlocked phone has an app in front. */
function untilInFront(): Promise<void> | undefined {
  if (AppState.currentState === 'active') return undefined
  return new Promise((resolve) => {
    const subscription = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return
      subscription.remove()
      resolve()
    })
  })
}

/** Sign-in tokens and API keys. An empty value removes the entry. */
export const secureStore = keptWithApp(readBehindLock(phone, untilInFront), kvStore)
