/** Adds what a web view lacks, as the language describes it. */
function fill(home: object, missing: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(missing)) {
    if (!(name in home)) Object.defineProperty(home, name, { value, writable: true })
  }
}

// Phones keep the web view that they came with for years; the editor's library asks for more.
fill(Array.prototype, {
  at(this: unknown[], index: number) {
    return this[index < 0 ? this.length + index : index]
  },
  findLast(this: unknown[], test: (entry: unknown, index: number) => unknown) {
    for (let index = this.length - 1; index >= 0; index--) {
      if (test(this[index], index)) return this[index]
    }
    return undefined
  },
  flat(this: unknown[], depth = 1): unknown[] {
    const parts = this.map((entry) =>
      Array.isArray(entry) && depth > 0 ? entry.flat(depth - 1) : [entry],
    )
    return ([] as unknown[]).concat(...parts)
  },
  flatMap(this: unknown[], change: (entry: unknown, index: number) => unknown) {
    return ([] as unknown[]).concat(...this.map(change))
  },
})

fill(String.prototype, {
  *matchAll(this: string, pattern: RegExp) {
    const own = new RegExp(pattern)
    for (let match = own.exec(this); match; match = own.exec(this)) {
      if (match[0] === '') own.lastIndex += 1
      yield match
    }
  },
  trimStart(this: string) {
    return this.replace(/^\s+/, '')
  },
  trimEnd(this: string) {
    return this.trimRight()
  },
})

fill(Object, {
  fromEntries(entries: Iterable<[string, unknown]>) {
    const made: Record<string, unknown> = {}
    for (const [name, value] of entries) made[name] = value
    return made
  },
  hasOwn: (home: object, name: string) => Object.getOwnPropertyDescriptor(home, name) !== undefined,
})
