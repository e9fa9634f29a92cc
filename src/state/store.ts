import { getDefaultStore } from 'jotai'

/** The one store of all state cells, also for code outside components. */
export const store = getDefaultStore()
