/** Not what lies deeper, such as the pictures of a list's header. */
const ROW = ':scope > * > * > [style*="position: absolute"]'

/**
 * Recycled rows lie in the page in the order in which they were drawn. This puts them as they are
 * seen, for the Tab key and for screen readers.
 */
export function sortByPlace(list: unknown): void {
  if (!(list instanceof HTMLElement)) return
  const rows = list.querySelector(ROW)?.parentElement
  if (!rows) return
  const present = [...rows.children]
  const sorted = present
    .map((row) => ({ row, top: row instanceof HTMLElement ? row.offsetTop : 0 }))
    .sort((a, b) => a.top - b.top)
    .map(({ row }) => row)
  if (sorted.every((row, index) => row === present[index])) return
  // An element that is moved loses the focus.
  const focused = sorted.findIndex((row) => row.contains(document.activeElement))
  sorted[focused]?.before(...sorted.slice(0, focused))
  rows.append(...sorted.slice(focused + 1))
}
