import type { OverlayHost } from '@/utils/overlays'
import { Listeners } from './listeners'

interface Showing<Options> {
  id: number
  /** Successive showings share a dialog, unless the one before was already closing. */
  dialog: number
  options: Options
  open: boolean
}

/** What an overlay was asked to show: the one that is open, if any, and those that still close. */
export class Showings<Options> implements OverlayHost<Options> {
  private list: readonly Showing<Options>[] = []
  private readonly listeners = new Listeners()
  private lastId = 0

  /** `ended` is told of each showing that is no longer open, whether it was closed or replaced. */
  constructor(private readonly ended?: (options: Options) => void) {}

  subscribe = this.listeners.subscribe

  all = () => this.list

  show(options: Options): void {
    const id = ++this.lastId
    const replaced = this.current()
    const others = this.list.filter((showing) => showing !== replaced)
    this.change([...others, { id, dialog: replaced?.dialog ?? id, options, open: true }])
    if (replaced) this.ended?.(replaced.options)
  }

  hide(): void {
    const closed = this.current()
    if (!closed) return
    this.change(this.list.map((other) => (other === closed ? { ...closed, open: false } : other)))
    this.ended?.(closed.options)
  }

  /** False when it is no longer open, so that nothing is answered twice. */
  close(id: number): boolean {
    if (this.current()?.id !== id) return false
    this.hide()
    return true
  }

  /** Its dialog has gone. */
  remove(dialog: number): void {
    this.change(this.list.filter((showing) => showing.dialog !== dialog))
  }

  private current = () => this.list.find(({ open }) => open)

  private change(list: readonly Showing<Options>[]): void {
    this.list = list
    this.listeners.tell()
  }
}
