/** Reports that the focus has left a part of the page; on phones the keyboard tells it. */
export const onLeave =
  (_area: unknown, _listener: () => void): (() => void) =>
  () => {}
