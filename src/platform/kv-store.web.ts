import { idb } from './idb.web'

/**
 * IndexedDB rather than the SQLite store of the phones: it answers before the SQL engine has
 * loaded, and it can be open in two tabs.
 */
export const kvStore = {
  get: async (key: string): Promise<string | null> => (await idb.get<string>('kv', key)) ?? null,
  set: async (key: string, value: string): Promise<void> => {
    await idb.set('kv', key, value)
  },
  remove: async (key: string): Promise<void> => {
    await idb.remove('kv', key)
  },
  keys: async (): Promise<string[]> => (await idb.keys('kv')).map(String),
}
