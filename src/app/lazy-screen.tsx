import { type ComponentType, lazy, type ReactElement, useState } from 'react'

const failed = new Set<() => void>()

/** What has failed to load and would stay so: the next try begins with this. */
export const renewOnRetry = (renew: () => void): void => {
  failed.add(renew)
}

/** A lazy component keeps its failure: before the next try the failed ones are made anew. */
export function forgetFailedLoads(): void {
  for (const renew of failed) renew()
  failed.clear()
}

interface Source {
  /** Once its code is here. */
  loaded?: ComponentType
  /** Loads the code when it is drawn. */
  waiting: ComponentType
}

function Slot({ source }: { source: Source }) {
  // Chosen once: another component in its place would start the screen anew.
  const [{ Screen }] = useState(() => ({ Screen: source.loaded ?? source.waiting }))
  return <Screen />
}

interface LazyScreen {
  (): ReactElement
  /** Loads the code ahead, so that the screen then shows without a placeholder. */
  preload(): Promise<void>
}

/** A screen whose code loads when it is first opened. */
export function lazyScreen<K extends string>(
  load: () => Promise<Record<K, ComponentType>>,
  name: K,
): LazyScreen {
  const waiting = () =>
    lazy<ComponentType>(async () => {
      try {
        return { default: (await load())[name] }
      } catch (error) {
        renewOnRetry(() => {
          source.waiting = waiting()
        })
        throw error
      }
    })
  const source: Source = { waiting: waiting() }
  const preload = async () => {
    source.loaded = (await load())[name]
  }
  return Object.assign(() => <Slot source={source} />, { preload })
}
