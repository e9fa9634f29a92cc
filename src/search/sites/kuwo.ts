import { COMMON } from '@/constants/common'
import { chromeOnMac, KUWO_BASE, KUWO_SITE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf, SCRIPT_HEADERS, yearOf } from './site'

const plain = (text: unknown): string => expectText(text).replaceAll('&nbsp;', ' ')

/** Songs have no cover and no date; those of their albums stand in another list. */
function readSong(song: Fields, albums: Fields[]): SearchHit {
  const title = plain(song.album_name)
  const album = albums.find(({ name }) => plain(name) === title)
  return {
    id: idOf(song.id),
    title: plain(song.name),
    image: textOf(album?.pic),
    author: [plain(song.artist_name)],
    publisher: title,
    pubdate: yearOf(album?.publish),
    type: COMMON.SOUND,
    origin: 'kuwo',
  }
}

export async function searchKuWoItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('searchKuWoItem', [], async () => {
    const query = `key=${encodeURIComponent(keyword)}`
    const headers = {
      ...SCRIPT_HEADERS,
      'User-Agent': chromeOnMac('99.0.4844.84'),
      Referer: `${KUWO_SITE}/search/list?${query}`,
    }
    const address = `${KUWO_BASE}/newh5app/api/mobile/v1/search/all?${query}`
    const { music, rcm } = expectFields((await ask(address, headers)).data)
    const albums = expectEntries(rcm)
    return expectEntries(music).map((song) => readSong(song, albums))
  })
}
