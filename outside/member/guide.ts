import { READER } from '../sites/douban-marks.js'
import { VIEWER } from '../sites/letterboxd.js'
import { WEREAD_KEY } from '../sites/weread-gateway.js'

/** What to enter where the app imports a record from elsewhere. */
export const toImport = (address: string): string =>
  `To import a record, enter the Douban ID ${READER.uid}, the Letterboxd name ${VIEWER.name} or the WeRead key ${WEREAD_KEY}
Letterboxd's archive is at ${address}/letterboxd.zip, with 5,000 films at ${address}/letterboxd.zip?films=5000
Let a day pass there: curl -X POST ${address}/day`
