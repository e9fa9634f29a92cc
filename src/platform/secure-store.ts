import * as SecureStore from 'expo-secure-store'
import { keptWithApp } from './kept-with-app'
import { kvStore } from './kv-store'

const phone = {
  get: (name: string): Promise<string | null> => SecureStore.getItemAsync(name),
  set: (name: string, value: string): Promise<void> =>
    value === '' ? SecureStore.deleteItemAsync(name) : SecureStore.setItemAsync(name, value),
}

/** Sign-in tokens and API keys. An empty value removes the entry. */
export const secureStore = keptWithApp(phone, kvStore)
