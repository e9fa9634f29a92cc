interface Entries {
  get(name: string): Promise<string | null>
  set(name: string, value: string): Promise<void>
  remove(name: string): Promise<void>
}

/** How an entry may be read is settled when it is made, so those that a locked phone gives have new names. */
const lasting = (name: string): string => `${name}.behind-lock`

/**
 * iOS starts the app behind a locked screen too, when an upload ends, and gave it no secret there before.
 * `untilOpen` waits for an unlocked phone; nothing where it is unlocked already.
 */
export const readBehindLock = (entries: Entries, untilOpen: () => Promise<void> | undefined) => {
  async function read(name: string): Promise<string | null> {
    try {
      return await entries.get(name)
    } catch (error) {
      const opening = untilOpen()
      if (!opening) throw error
      await opening
      return read(name)
    }
  }

  /** An empty value removes the entry. At each step one of the two names has the value. */
  async function set(name: string, value: string): Promise<void> {
    if (value !== '') await entries.set(lasting(name), value)
    await entries.remove(name)
    if (value === '') await entries.remove(lasting(name))
  }

  return {
    async get(name: string): Promise<string | null> {
      const value = await read(lasting(name))
      if (value !== null) return value
      const former = await read(name)
      if (former !== null) {
        await set(name, former).catch((error: unknown) => {
          // It is moved at the next start, then.
          console.warn('[secrets]:', error instanceof Error ? error.message : error)
        })
      }
      return former
    },
    set,
  }
}
