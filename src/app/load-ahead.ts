import { rootScreens } from './screens'

/** Those that are opened most. */
const SCREENS = ['UserItem', 'Search', 'ItemDetail', 'StepInfo', 'Label', 'ChannelSearch'] as const

/** What is needed first has come by then. */
const START_MS = 5000
const PAUSE_MS = 300

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Loads screens before they are opened: then they come at once, and also when the network has gone. */
export async function loadAhead(): Promise<void> {
  await pause(START_MS)
  for (const name of SCREENS) {
    await rootScreens[name]?.component.preload().catch(() => {
      // It loads when it is opened, and says so when that fails.
    })
    await pause(PAUSE_MS)
  }
}
