/**
 * The given order, taken over onto the list as it is by now. Works that whoever gave it did not know
 * keep their place: behind as many of the others as before.
 */
function takeOver(present: readonly string[], given: readonly string[]): string[] {
  const before = new Set(present)
  const wanted = [...given]
  const known = new Set(given)
  const merged = present.flatMap((id) => {
    if (!known.has(id)) return id
    // New works go along with the one that follows them.
    return wanted.splice(0, wanted.findIndex((other) => before.has(other)) + 1)
  })
  return [...merged, ...wanted]
}

/** The list as it is by now, with the moved works behind those that they were put behind, or at the top. */
function moveAlone(
  present: readonly string[],
  given: readonly string[],
  moved: ReadonlySet<string>,
): string[] {
  const order = present.filter((id) => !moved.has(id))
  let place = 0
  for (const id of given) {
    if (moved.has(id)) order.splice(place, 0, id)
    else place = order.indexOf(id)
    place++
  }
  return order
}

/**
 * Puts the order that somebody has given to a list onto the list as it is by now. What is gone meanwhile
 * stays gone. New works without a place go first, where the page that added them shows them. Who names
 * the works that they have moved leaves the others as somebody else may have put them.
 */
export function mergeOrder(
  present: readonly string[],
  added: readonly string[],
  given: readonly string[],
  moved?: readonly string[],
): string[] {
  const all = new Set([...present, ...added])
  const wanted = [...new Set(given)].filter((id) => all.has(id))
  const known = new Set(wanted)
  const placed = moved
    ? moveAlone(present, wanted, new Set([...added, ...moved].filter((id) => known.has(id))))
    : takeOver(present, wanted)
  return [...added.filter((id) => !known.has(id)), ...placed]
}
