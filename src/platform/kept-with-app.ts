interface Texts {
  get(name: string): Promise<string | null>
  set(name: string, value: string): Promise<void>
}

interface Marks extends Texts {
  remove(name: string): Promise<void>
}

const markOf = (name: string): string => `secret-of-this-installation:${name}`

/**
 * iOS keeps secrets when the app is removed. A mark among the app's own data, which go with it, says
 * that a secret is of this installation; one without it belongs to whoever had the app before.
 */
export const keptWithApp = (secrets: Texts, marks: Marks): Texts => ({
  async get(name) {
    if (await marks.get(markOf(name))) return secrets.get(name)
    await secrets.set(name, '')
    return null
  },
  async set(name, value) {
    // In this order a half-done write never brings back an old secret.
    await secrets.set(name, value)
    if (value === '') await marks.remove(markOf(name))
    else await marks.set(markOf(name), 'yes')
  },
})
