/**
 * Moves the focus on in document order; with no field focused, -1 + 1 picks the first.
 */
export function focusNextField(): void {
  const fields = [...document.querySelectorAll<HTMLElement>('input:enabled, textarea:enabled')]
  fields[fields.findIndex((field) => field.matches(':focus')) + 1]?.focus()
}
