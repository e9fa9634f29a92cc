import type { ToastOptions } from '@/utils/toast'
import { Listeners } from './listeners'

export interface Toast {
  id: number
  kind: 'message' | 'loading'
  text: string
  /** The longest time that it shows, in milliseconds. */
  duration: number
  /** The shortest, when something else waits for its place. */
  minDuration: number
  /** Only who waits for something that goes on without them can leave an indicator. */
  onBack?: () => void
}

interface ToastState {
  shown: Toast | null
  /** A loading indicator shows or is about to. */
  loading: boolean
  /** The app takes no touches: not any more once a message has told how the work ended. */
  held: boolean
}

const MESSAGE_MS = 2000
const MIN_MS = 800

/**
 * One toast at a time, in the order in which they came. A toast makes room for the next one once
 * it has shown for its minimum; only a loading indicator waits until the one before it has ended.
 */
export class ToastQueue {
  private state: ToastState = { shown: null, loading: false, held: false }
  private waiting: Toast[] = []
  /** The shown one was told to end. */
  private ending = false
  /** A message waits to tell how the work of the shown one ended. */
  private told = false
  private since = 0
  private timer: ReturnType<typeof setTimeout> | undefined
  /** Those who wait for the shown one to go. */
  private waitingForEnd: (() => void)[] = []
  private readonly listeners = new Listeners()
  private lastId = 0

  subscribe = this.listeners.subscribe

  getState = () => this.state

  /** Ends the loading indicators, and follows them. */
  showMessage(
    text: string,
    { duration = MESSAGE_MS, minDuration = MIN_MS }: ToastOptions = {},
  ): void {
    this.waiting = this.waiting.filter(({ kind }) => kind !== 'loading')
    if (this.state.shown?.kind === 'loading') this.ending = this.told = true
    this.add('message', text, duration, minDuration)
  }

  showLoading(text: string, duration: number, onBack?: () => void): void {
    this.add('loading', text, duration, MIN_MS, onBack)
  }

  updateLoading(text: string): void {
    const { shown } = this.state
    if (shown?.kind === 'loading' && !this.ending) {
      this.report({ ...shown, text })
    } else {
      const next = this.waiting.findIndex(({ kind }) => kind === 'loading')
      this.waiting = this.waiting.map((toast, i) => (i === next ? { ...toast, text } : toast))
    }
  }

  /** Ends the first loading indicator; resolves when it is gone, or holds nobody any more. */
  async endLoading(): Promise<void> {
    const { shown } = this.state
    const next = this.waiting.findIndex(({ kind }) => kind === 'loading')
    if (this.told && next < 0) return
    if (shown?.kind === 'loading' && (!this.ending || next < 0)) {
      this.ending = true
      const gone = new Promise<void>((resolve) => this.waitingForEnd.push(resolve))
      this.plan()
      await gone
    } else if (next >= 0) {
      this.waiting = this.waiting.filter((_toast, i) => i !== next)
      this.plan()
      this.report(this.state.shown)
    }
  }

  private add(
    kind: Toast['kind'],
    text: string,
    duration: number,
    minDuration: number,
    onBack?: () => void,
  ): void {
    this.waiting.push({ id: ++this.lastId, kind, text, duration, minDuration, onBack })
    if (this.state.shown) {
      this.plan()
      this.report(this.state.shown)
    } else {
      this.showNext()
    }
  }

  /** Sets the moment at which the shown toast goes. */
  private plan(): void {
    const { shown } = this.state
    clearTimeout(this.timer)
    if (!shown) return
    const next = this.waiting[0]
    const makesRoom = next !== undefined && !(shown.kind === 'loading' && next.kind === 'loading')
    const time =
      this.ending || makesRoom ? Math.min(shown.minDuration, shown.duration) : shown.duration
    const left = this.since + time - Date.now()
    if (left > 0) this.timer = setTimeout(() => this.showNext(), left)
    else this.showNext()
  }

  private showNext(): void {
    const waited = this.waitingForEnd
    this.waitingForEnd = []
    this.ending = this.told = false
    this.since = Date.now()
    this.report(this.waiting.shift() ?? null)
    this.plan()
    for (const resolve of waited) resolve()
  }

  private report(shown: Toast | null): void {
    const waits = this.waiting.some(({ kind }) => kind === 'loading')
    const shows = shown?.kind === 'loading'
    this.state = { shown, loading: shows || waits, held: (shows && !this.told) || waits }
    this.listeners.tell()
  }
}
