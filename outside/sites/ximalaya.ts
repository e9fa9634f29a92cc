import { XIMALAYA_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt } from '../shelf.js'
import { json, type Site } from '../site.js'
import type { Work } from '../works/work.js'
import { isSigned } from './signer.js'

const here = ({ kind, language, only }: Work): boolean =>
  only === 'ximalaya' || (kind === 'podcast' && language === 'zh')

export const onXimalaya = (work: Work) => ({
  id: idAt(3_000_000, work),
  image: `https://imagev2.xmcdn.com/group1/${coverName(work)}.jpg`,
})

export const ximalaya: Site = {
  name: 'ximalaya',
  bases: [XIMALAYA_BASE],
  answer({ path, query, headers }) {
    if (path !== '/revision/search/main') return undefined
    if (!isSigned(String(headers['xm-sign']))) return json({ ret: 401, msg: '签名校验失败' }, 401)
    const albums = find(query.get('kw') ?? '', here).map((work) => ({
      albumId: onXimalaya(work).id,
      title: work.title,
      // It names plain addresses, which answer safely too.
      coverPath: onXimalaya(work).image.replace('https:', 'http:'),
      nickname: work.by[0],
      createdAt: Date.parse(work.date),
    }))
    const tracks = albums.slice(0, 3).map(({ title, ...album }) => ({
      ...album,
      id: album.albumId * 10 + 1,
      albumTitle: title,
      title: `${title} 第 1 集`,
    }))
    return json({ ret: 200, data: { album: { docs: albums }, track: { docs: tracks } } })
  },
}
