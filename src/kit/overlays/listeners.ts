/** Those who follow a value that lives outside the components, as `useSyncExternalStore` wants it. */
export class Listeners {
  private readonly all = new Set<() => void>()

  subscribe = (listener: () => void) => {
    this.all.add(listener)
    return () => {
      this.all.delete(listener)
    }
  }

  tell(): void {
    for (const listener of this.all) listener()
  }
}
