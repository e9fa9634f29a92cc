const secrets = new Map<string, string>()

export const secureStore = {
  get: async (name: string): Promise<string | null> => secrets.get(name) ?? null,
  set: async (name: string, value: string): Promise<void> => {
    if (value === '') secrets.delete(name)
    else secrets.set(name, value)
  },
}
