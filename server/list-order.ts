/**
 * Puts the order that somebody has given to a list onto the list as it is by now. Works that they did
 * not know keep their place: behind as many of the others as before. What is gone meanwhile stays gone.
 * New works without a place go first, where the page that added them shows them.
 */
export function mergeOrder(
  present: readonly string[],
  added: readonly string[],
  given: readonly string[],
): string[] {
  const before = new Set(present)
  const all = new Set([...present, ...added])
  const wanted = [...new Set(given)].filter((id) => all.has(id))
  const known = new Set(wanted)
  const merged = present.flatMap((id) => {
    if (!known.has(id)) return id
    // New works go along with the one that follows them.
    return wanted.splice(0, wanted.findIndex((other) => before.has(other)) + 1)
  })
  return [...added.filter((id) => !known.has(id)), ...merged, ...wanted]
}
