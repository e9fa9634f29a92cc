/**
 * Vibrates for 10 milliseconds where the browser can, and does nothing where `vibrate` is absent.
 */
export function tapLightly(): void {
  navigator.vibrate?.(10)
}
