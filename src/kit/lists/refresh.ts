/** What the owner of a list tells it about its data. */
export const RefreshState = {
  StartHeaderRefresh: 'StartHeaderRefresh',
  Idle: 'Idle',
  CanLoadMore: 'CanLoadMore',
  Refreshing: 'Refreshing',
  NoMoreData: 'NoMoreData',
  Failure: 'Failure',
} as const

export type RefreshState = keyof typeof RefreshState

/** All anew from the top, or the next page at the foot. */
export type ListPart = 'header' | 'footer'

/** A load that the list has asked its owner for. */
export interface ListLoad {
  part: ListPart
  /** A finger began it, by pulling the list down. */
  pulled: boolean
}

export interface Loads {
  /** What the owner said last. */
  state: RefreshState
  running: ListLoad | null
  /** The latest load, which a retry repeats, and whether its promise failed. */
  latest: ListPart
  failed: boolean
}

export type ListEvent =
  | { type: 'state'; state: RefreshState }
  | { type: 'pull' }
  | { type: 'end' }
  | { type: 'retry' }
  | { type: 'done'; load: ListLoad; failed: boolean }

export const noLoads: Loads = { state: 'Idle', running: null, latest: 'footer', failed: false }

/** The owner wants the list to load from the top. */
const begins = (state: RefreshState): boolean =>
  state === 'Refreshing' || state === 'StartHeaderRefresh'

const begin = (loads: Loads, part: ListPart, pulled = false): Loads =>
  loads.running ? loads : { ...loads, running: { part, pulled }, latest: part, failed: false }

/**
 * What happens next in a list. A new `running` in the answer is a load to ask the owner for; there
 * is never more than one.
 */
export function nextLoads(loads: Loads, event: ListEvent): Loads {
  switch (event.type) {
    case 'state': {
      const { state } = event
      if (begins(state)) return begin({ ...loads, state }, 'header')
      return { ...loads, state, running: null, failed: false }
    }
    case 'pull':
      return begin(loads, 'header', true)
    case 'end':
      return begins(loads.state) || loads.state === 'NoMoreData' ? loads : begin(loads, 'footer')
    case 'retry':
      return begin(loads, loads.latest)
    case 'done':
      if (loads.running !== event.load) return loads
      return { ...loads, running: null, failed: event.failed }
  }
}

export type ListFoot = 'loading' | 'end' | 'retry' | null

/** What stands under the last row. */
export function footOf({ state, running, failed }: Loads): ListFoot {
  if (running?.part === 'footer') return 'loading'
  if (failed || (state === 'Failure' && !running)) return 'retry'
  if (state === 'CanLoadMore' || state === 'Refreshing') return 'loading'
  return state === 'NoMoreData' ? 'end' : null
}

/** Whether the last row is so near that the next page is due. */
export function isNearEnd(offset: number, visible: number, content: number): boolean {
  return content - visible - offset <= 0.3 * visible
}
