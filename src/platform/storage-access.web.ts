import { idb } from './idb.web'

export async function givesStorage(): Promise<boolean> {
  try {
    await Promise.all([navigator.storage.getDirectory(), idb.get('kv', 'any')])
    return true
  } catch (error) {
    console.warn('[storage]:', error)
    return false
  }
}
