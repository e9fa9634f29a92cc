/*
 * Answers a search for scripts, once the path and then the device id have been checked.
 */
import { MTDP_BASE, MTDP_DEVICE_ID } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, type Site } from '../site.js'

export const mtdp: Site = {
  name: 'mtdp',
  bases: [MTDP_BASE],
  answer({ path, query }) {
    if (path !== '/an/gear/dpmapp/api/search/searcInnerModuleResult') return undefined
    if (query.get('dpid') !== MTDP_DEVICE_ID) return json({ code: 403, msg: 'dpid' }, 403)
    // Each record is turned into a JSON string of its own inside the JSON reply, so a reader has
    // to parse data a second time to reach scriptId.
    const viewItemList = find(query.get('keyword') ?? '', ofKind('script')).map((work) => ({
      data: JSON.stringify({
        scriptId: idAt(50_000, work),
        scriptName: work.title,
        picture: `https://p0.meituan.net/scripts/${coverName(work)}.jpg`,
      }),
    }))
    return json({ code: 200, data: { viewItemList } })
  },
}
