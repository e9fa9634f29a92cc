import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  type ListEvent,
  type ListLoad,
  type Loads,
  nextLoads,
  noLoads,
  type RefreshState,
} from './refresh'

/** Loads something; the promise tells when that is done, also when the owner's state stays the same. */
export type LoadHandler = () => Promise<unknown>

interface Owner {
  state: RefreshState
  onHeaderRefresh?: LoadHandler
  onFooterRefresh?: LoadHandler
}

/** Asks the owner of a list for loads, one at a time, and follows them to their end. */
export function useLoads({ state, onHeaderRefresh, onFooterRefresh }: Owner) {
  const [loads, setLoads] = useState<Loads>(noLoads)
  const current = useRef(loads)

  const take = (event: ListEvent) => {
    const before = current.current.running
    current.current = nextLoads(current.current, event)
    setLoads(current.current)
    const { running } = current.current
    if (running && running !== before) ask(running)
  }

  const ask = (load: ListLoad) => {
    const done = (failed: boolean) => take({ type: 'done', load, failed })
    const handler = load.part === 'header' ? onHeaderRefresh : onFooterRefresh
    if (!handler) {
      done(false)
      return
    }
    handler().then(
      () => done(false),
      (error: unknown) => {
        done(true)
        throw error
      },
    )
  }

  const takeState = useEffectEvent(() => take({ type: 'state', state }))
  // biome-ignore lint/correctness/useExhaustiveDependencies: every turn of the state counts once
  useEffect(() => takeState(), [state])

  return { loads, take }
}
