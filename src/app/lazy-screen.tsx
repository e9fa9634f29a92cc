import { type ComponentType, lazy } from 'react'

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

/** A screen whose code loads when it is first opened. */
export function lazyScreen<K extends string>(
  load: () => Promise<Record<K, ComponentType>>,
  name: K,
): ComponentType {
  const fresh = () =>
    lazy<ComponentType>(async () => {
      try {
        return { default: (await load())[name] }
      } catch (error) {
        renewOnRetry(renew)
        throw error
      }
    })
  let Screen = fresh()
  const renew = () => {
    Screen = fresh()
  }
  return () => <Screen />
}
