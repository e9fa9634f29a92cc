import { COMMON } from '@/constants/common'
import { IGDB_BASE, IGDB_IMAGE_BASE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf } from './site'

const readHit = (game: Fields): SearchHit => ({
  id: idOf(game.id),
  title: textOf(game.name),
  image: `${IGDB_IMAGE_BASE}/igdb/image/upload/t_cover_big/${textOf(game.cloudinary)}.png`,
  author: [],
  pubdate: /\((\d+)\)/.exec(expectText(game.value))?.[1] ?? '',
  type: COMMON.ENTERTAINMENT,
  origin: 'igdb',
})

export async function searchIGDBItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchIGDBItem', [], async () => {
    const address = `${IGDB_BASE}/search_autocomplete_all?q=${encodeURIComponent(keyword)}`
    return expectEntries((await ask(address)).game_suggest).map(readHit)
  })
}
