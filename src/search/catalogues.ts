import { COMMON, type ItemType } from '@/constants/common'
import type { SearchHit } from '@/types/search'
import { searchApplePodCastItem } from './sites/apple-podcasts'
import { searchBangumiItem } from './sites/bangumi'
import {
  type DoubanKind,
  searchDouBanGeneralItem,
  searchDouBanGeneralItemByCat,
  searchDouBanItem,
} from './sites/douban'
import { searchTMDBItem } from './sites/tmdb'

export interface Catalogue {
  search: (keyword: string, page: number) => Promise<SearchHit[]>
  /** How many hits count at most, where a site gives many that are far off. */
  most?: number
}

/** A catalogue under the name by which users choose it. */
export interface Source extends Catalogue {
  label: string
}

const douban = (kind: DoubanKind): Source => ({
  label: '豆瓣',
  search: (keyword, page) => searchDouBanItem(keyword, kind, -1, page),
})

const doubanCategory = (type: ItemType): Source => ({
  label: '豆瓣',
  search: (keyword, page) => searchDouBanGeneralItemByCat(keyword, type, page),
})

const bangumi = (type: ItemType): Source => ({
  label: 'Bangumi',
  search: (keyword, page) => searchBangumiItem(keyword, page, type),
})

/** Among hits that are equally near, those of an earlier source go first. */
export const SOURCES: Readonly<Record<ItemType, readonly Source[]>> = {
  [COMMON.BOOK]: [douban('book'), bangumi(COMMON.BOOK)],
  [COMMON.MOVIE]: [
    douban('movie'),
    { label: 'TMDB', search: searchTMDBItem },
    bangumi(COMMON.MOVIE),
  ],
  [COMMON.SOUND]: [
    douban('music'),
    { label: 'PodCasts', search: searchApplePodCastItem, most: 5 },
    bangumi(COMMON.SOUND),
  ],
  [COMMON.SHOW]: [doubanCategory(COMMON.SHOW)],
  [COMMON.ENTERTAINMENT]: [doubanCategory(COMMON.ENTERTAINMENT), bangumi(COMMON.ENTERTAINMENT)],
}

/** A catalogue as a source of covers. */
export interface CoverSource extends Catalogue {
  /** It has its covers in a larger size too. */
  large?: boolean
  /** Only so many of its hits count, the nearest ones. */
  nearest?: number
}

const doubanCovers = (type: ItemType, kind: DoubanKind, large: boolean): CoverSource[] => [
  { search: (keyword, page) => searchDouBanGeneralItem(keyword, type, page), large },
  { ...douban(kind), large },
]

export const COVER_SOURCES: Readonly<Partial<Record<ItemType, readonly CoverSource[]>>> = {
  [COMMON.BOOK]: doubanCovers(COMMON.BOOK, 'book', false),
  [COMMON.MOVIE]: [
    ...doubanCovers(COMMON.MOVIE, 'movie', true),
    { search: searchTMDBItem, large: true, nearest: 2 },
  ],
}
