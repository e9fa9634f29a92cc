const text = (value: unknown): string => JSON.stringify(value ?? '')

/** Nothing, null and an empty text all say "unset". */
export const isSame = (a: unknown, b: unknown): boolean => text(a) === text(b)

interface Rules<T> {
  /** Members that are only right together count as one. */
  wholes?: readonly (readonly (keyof T)[])[]
  /** Without one the change from here counts where both sides have changed a member. */
  merges?: { [M in keyof T]?: (base: T[M] | undefined, mine: T[M], theirs: T[M]) => T[M] }
}

/** The members that were changed here, the others as the server has them. */
export function mergeMembers<T extends object>(
  base: Partial<T>,
  mine: T,
  theirs: T,
  { wholes = [], merges = {} }: Rules<T> = {},
): T {
  const merged = { ...theirs }
  const take = <M extends keyof T>(name: M) => {
    const isBoth = Object.hasOwn(merges, name) && !isSame(theirs[name], base[name])
    const merge = isBoth ? merges[name] : undefined
    merged[name] = merge ? merge(base[name], mine[name], theirs[name]) : mine[name]
  }
  for (const name of Object.keys({ ...base, ...mine }) as (keyof T)[]) {
    if (isSame(mine[name], base[name]) || isSame(mine[name], theirs[name])) continue
    for (const member of wholes.find((names) => names.includes(name)) ?? [name]) take(member)
  }
  return merged
}

/**
 * Merges two lists that came from one. What either side has added is in the answer, what either has
 * taken out is not. Keys tell which entries are the same.
 */
export function mergeEntries<T>(
  keyOf: (entry: T) => string,
  base: readonly T[],
  mine: readonly T[],
  theirs: readonly T[],
): T[] {
  const [before, own, other] = [base, mine, theirs].map(
    (list) => new Map(list.map((entry) => [keyOf(entry), entry])),
  )
  const common = [...own.keys()].filter((key) => before.has(key))
  const isReordered = !isSame(
    common,
    [...before.keys()].filter((key) => own.has(key)),
  )
  const [leading, following] = isReordered ? [own, other] : [other, own]

  // Additions stay behind the entry that they were put behind.
  const additions = new Map<string | undefined, string[]>()
  let neighbour: string | undefined
  for (const key of following.keys()) {
    if (leading.has(key)) neighbour = key
    else if (!before.has(key)) {
      additions.set(neighbour, [...(additions.get(neighbour) ?? []), key])
    }
  }
  const keys = [...leading.keys()].flatMap((key) => {
    const kept = following.has(key) || !before.has(key) ? [key] : []
    return [...kept, ...(additions.get(key) ?? [])]
  })
  return [...(additions.get(undefined) ?? []), ...keys].flatMap((key) => {
    const [present, pulled] = [own.get(key), other.get(key)]
    const isUnchanged = pulled !== undefined && isSame(present, before.get(key))
    const entry = isUnchanged ? pulled : (present ?? pulled)
    return entry === undefined ? [] : [entry]
  })
}
