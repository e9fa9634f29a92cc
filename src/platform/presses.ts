/** For a view that lets no press begin on it; its lists can be scrolled all the same. */
export const HOLD_PRESSES = { onStartShouldSetResponderCapture: () => true }

/** Keeps out presses that began elsewhere. Phones themselves hold a press to where it began. */
export function takeOwnPresses(_area: unknown): () => void {
  return () => {}
}
