/*
 * Searches albums and tracks with one request and returns them as one list. Before each search a
 * signature is fetched from a separate address and sent as a header. If either request or the
 * reading fails, the result is an empty list.
 */
import { COMMON } from '@/constants/common'
import { DESKTOP_USER_AGENT, XIMALAYA_BASE, XIMALAYA_SIGNER } from '@/constants/sites'
import { getRaw } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf, PLAIN, yearOf } from './site'

const readAlbum = (album: Fields): SearchHit => ({
  id: idOf(album.albumId),
  title: textOf(album.title),
  image: expectText(album.coverPath).replace('http:', 'https:'),
  author: [textOf(album.nickname)],
  pubdate: yearOf(album.createdAt),
  type: COMMON.SOUND,
  origin: 'ximalay',
})

/**
 * Starts from the album reading and replaces the id: album 12 and track 34 give "12_34", so a
 * track does not share the id of its album.
 */
const readTrack = (track: Fields): SearchHit => ({
  ...readAlbum(track),
  id: `${textOf(track.albumId)}_${textOf(track.id)}`,
  publisher: textOf(track.albumTitle),
})

async function getSignature(): Promise<string> {
  const signature = await getRaw(XIMALAYA_SIGNER, PLAIN)
  return expectText(signature).trim()
}

/** Albums, then single tracks. */
export async function searchXiMalayaItem(keyword: string, page = 1): Promise<SearchHit[]> {
  // Without a signer no signature can be had, so nothing is sent.
  if (page > 1 || !XIMALAYA_SIGNER) return []
  return attempt('SearchXiMalayaItem', [], async () => {
    const query = `kw=${encodeURIComponent(keyword)}&core=all&spellchecker=true&page=${page}`
    // These headers take the place of SCRIPT_HEADERS in ask and are not merged with them, so the
    // User-Agent has to be repeated here.
    const headers = {
      Host: new URL(XIMALAYA_BASE).host,
      Accept: '*/*',
      'Content-Type': 'application/x-www-form-urlencoded;charset=UTF-8',
      'User-Agent': DESKTOP_USER_AGENT,
      Referer: `${XIMALAYA_BASE}/so/${keyword}`,
      'Xm-Sign': await getSignature(),
    }
    const address = `${XIMALAYA_BASE}/revision/search/main?${query}`
    const { album, track } = expectFields((await ask(address, headers)).data)
    return [
      ...expectEntries(expectFields(album).docs).map(readAlbum),
      ...expectEntries(expectFields(track).docs).map(readTrack),
    ]
  })
}
