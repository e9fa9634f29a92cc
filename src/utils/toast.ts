export interface ToastOptions {
  /** How long the toast shows, in milliseconds; 2000 by default. */
  duration?: number
  minDuration?: number
}

/** Draws toasts and the loading indicator; mounted once by the shell. */
export interface ToastHost {
  showMsg(text: string, options?: ToastOptions): void
  showLoading(on: boolean, text: string, duration: number, onBack?: () => void): Promise<void>
  updateLoading(text: string): void
}

let host: ToastHost | null = null

export function setToastHost(next: ToastHost | null): void {
  host = next
}

/** A short message. It ends a loading indicator that is showing and takes its place. */
export function showMsg(text: string, options?: ToastOptions): void {
  host?.showMsg(text, options)
}

/**
 * On, resolves after one frame, and the indicator ends by itself after `duration` milliseconds;
 * off, resolves once the indicator has gone.
 */
export async function showLoading(
  on: boolean,
  text = '',
  duration = 10000,
  onBack?: () => void,
): Promise<void> {
  await host?.showLoading(on, text, duration, onBack)
}

export function updateLoading(text: string): void {
  host?.updateLoading(text)
}

/** Longer than any one request, but another app may never answer: that must not block this one. */
const LONGEST_MS = 30_000

interface Loading {
  text?: string
  longest?: number
  /** The user goes back; without it, nothing but its end closes the indicator. */
  onBack?: () => void
}

/**
 * Shows the loading indicator while something is under way, and resolves once it has gone. A message
 * that the work shows at its end takes the indicator's place.
 */
export async function whileLoading<T>(
  work: () => Promise<T>,
  { text = '', longest = LONGEST_MS, onBack }: Loading = {},
): Promise<T> {
  await showLoading(true, text, longest, onBack)
  try {
    return await work()
  } finally {
    await showLoading(false)
  }
}

/** The same for work that goes on by itself: whoever goes back waits no longer and gets undefined. */
export function untilBack<T>(
  work: () => Promise<T>,
  options: Omit<Loading, 'onBack'>,
): Promise<T | undefined> {
  let onBack = () => {}
  const left = new Promise<undefined>((resolve) => {
    onBack = () => resolve(undefined)
  })
  return whileLoading(() => Promise.race([work(), left]), { ...options, onBack })
}
