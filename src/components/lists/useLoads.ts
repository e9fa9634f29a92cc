import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  begins,
  type ListEvent,
  type ListLoad,
  type Loads,
  nextLoads,
  noLoads,
  type RefreshState,
} from './refresh'

/** Loads something; a promise tells when it is done, for owners whose state may stay the same. */
export type LoadHandler = () => unknown

interface Owner {
  state: RefreshState
  data: unknown
  onHeaderRefresh?: LoadHandler
  onFooterRefresh?: LoadHandler
}

/** Asks the owner of a list for loads, one at a time, and follows them to their end. */
export function useLoads({ state, data, onHeaderRefresh, onFooterRefresh }: Owner) {
  const [loads, setLoads] = useState<Loads>(noLoads)
  const current = useRef(loads)
  /** A load without a promise also ends when other data arrive. */
  const unpromised = useRef<ListLoad | null>(null)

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
    const answer = handler()
    if (!(answer instanceof Promise)) {
      unpromised.current = load
      return
    }
    answer.then(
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

  const takeData = useEffectEvent(() => {
    const { running } = current.current
    if (running && running === unpromised.current && !begins(state)) take({ type: 'state', state })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above
  useEffect(() => takeData(), [data])

  return { loads, take }
}
