/*
 * Answers one search path from the shelf with two lists: music holds a record for each song, rcm
 * one for each work. Both are built from albums, so a work stands in rcm exactly when it has songs
 * in music.
 */
import { KUWO_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind, shelf } from '../shelf.js'
import { json, type Site } from '../site.js'
import type { Work } from '../works/work.js'

const hard = (text: string): string => text.replaceAll(' ', '&nbsp;')

export const kuwo: Site = {
  name: 'kuwo',
  bases: [KUWO_BASE],
  answer({ path, query, headers }) {
    if (path !== '/newh5app/api/mobile/v1/search/all') return undefined
    if (!headers.referer) return json({ code: 403, msg: 'forbidden' }, 403)
    const keyword = query.get('key') ?? ''
    const found = find(keyword, ofKind('album'))
    // A work that was found gives all its songs, another only those whose name holds the keyword.
    // An empty keyword is part of every name and so lists every song.
    const songsOf = (work: Work) =>
      (work.songs ?? []).filter((song) => found.includes(work) || song.includes(keyword))
    const albums = shelf.filter((work) => songsOf(work).length > 0)
    // The number i counts only the songs that matched, so a song's id can differ between keywords.
    const music = albums.flatMap((work) =>
      songsOf(work).map((song, i) => ({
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
