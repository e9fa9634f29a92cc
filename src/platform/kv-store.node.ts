/**
 * Keeps texts in memory until the process ends; a missing key reads as null, an empty text as
 * itself.
 */
const values = new Map<string, string>()

export const kvStore = {
  get: async (key: string): Promise<string | null> => values.get(key) ?? null,
  set: async (key: string, value: string): Promise<void> => {
    values.set(key, value)
  },
  remove: async (key: string): Promise<void> => {
    values.delete(key)
  },
  keys: async (): Promise<string[]> => [...values.keys()],
}
