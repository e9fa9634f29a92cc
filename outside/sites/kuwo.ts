import { KUWO_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, type Site } from '../site.js'

const hard = (text: string): string => text.replaceAll(' ', '&nbsp;')

export const kuwo: Site = {
  name: 'kuwo',
  bases: [KUWO_BASE],
  answer({ path, query, headers }) {
    if (path !== '/newh5app/api/mobile/v1/search/all') return undefined
    if (!headers.referer) return json({ code: 403, msg: 'forbidden' }, 403)
    const albums = find(query.get('key') ?? '', ofKind('album'))
    const music = albums.flatMap((work) =>
      (work.songs ?? []).map((song, i) => ({
        id: idAt(60_000, work) * 10 + i,
        name: hard(song),
        artist_name: hard(work.by.join(' ')),
        album_name: hard(work.title),
      })),
    )
    const rcm = albums.map((work) => ({
      id: idAt(9000, work),
      name: work.title,
      pic: `https://img2.kuwo.cn/star/albumcover/500/${coverName(work)}.jpg`,
      publish: work.date,
    }))
    return json({ code: 200, msg: 'success', data: { music, rcm } })
  },
}
