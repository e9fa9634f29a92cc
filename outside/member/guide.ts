import { READER } from '../sites/douban-marks.js'

/** What to enter where the app imports a record from elsewhere. */
export const toImport = (address: string): string =>
  `To import a record, enter the Douban ID ${READER.uid}
Let a day pass there: curl -X POST ${address}/day`
