import AsyncStorage from 'expo-sqlite/kv-store'

/** Small texts by key, kept until they are removed. */
export const kvStore = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  set: (key: string, value: string): Promise<void> => AsyncStorage.setItem(key, value),
  remove: (key: string): Promise<void> => AsyncStorage.removeItem(key),
  keys: (): Promise<string[]> => AsyncStorage.getAllKeys(),
}
