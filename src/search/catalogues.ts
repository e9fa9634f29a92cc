/*
 * Maps the item types to the catalogues that are searched for them, in one table for finding works
 * and in another for covers. Each entry offers its site's search as a function of keyword and
 * page, so a caller can run through a list without knowing the sites. Douban and Bangumi need a
 * kind or type as well, which small factories bind beforehand. The tables are built when the
 * module loads, and limits such as most are mere data here, for the caller to apply.
 */
import { COMMON } from '@/constants/common'
import type { ItemType } from '@/types/item'
import type { SearchHit } from '@/types/search'
import { searchAmazonCNItem } from './sites/amazon-cn'
import { searchApplePodCastItem } from './sites/apple-podcasts'
import { searchBangumiItem } from './sites/bangumi'
import { searchChangpeiItem } from './sites/changpei'
import { searchDaMaiItem } from './sites/damai'
import {
  ALL_HITS,
  type DoubanKind,
  searchDouBanGeneralItem,
  searchDouBanGeneralItemByCat,
  searchDouBanItem,
} from './sites/douban'
import { searchFanQieItem } from './sites/fanqie'
import { searchGeekItem } from './sites/geek'
import { searchGoodReadsItem } from './sites/goodreads'
import { searchHongguoItem } from './sites/hongguo'
import { searchIGDBItem } from './sites/igdb'
import { searchIMDBItem } from './sites/imdb'
import { searchJinJiangItem } from './sites/jinjiang'
import { searchKuWoItem } from './sites/kuwo'
import { searchManBoItem } from './sites/manbo'
import { searchMaoErItem } from './sites/maoer'
import { searchMaoYanShowItem, searchMaoyanItem } from './sites/maoyan'
import { searchMTDPItem } from './sites/mtdp'
import { searchMtimeItem } from './sites/mtime'
import { searchMzAppItem } from './sites/mzapp'
import { searchQidianItem } from './sites/qidian'
import { searchQiMaoItem } from './sites/qimao'
import { searchXiuDongItem } from './sites/showstart'
import { searchTMDBItem } from './sites/tmdb'
import { searchWxReadItem } from './sites/weread'
import { searchXiMalayaItem } from './sites/ximalaya'

export interface Catalogue {
  /**
   * A site's function can stand here directly if it takes the keyword first and the page second;
   * others need a wrapper that reorders or adds arguments.
   */
  search: (keyword: string, page: number) => Promise<SearchHit[]>
  /** How many hits count at most, where a site gives many that are far off. */
  most?: number
}

/** A catalogue under the name by which users choose it. */
export interface Source extends Catalogue {
  /**
   * Must match the offered names in SEARCH_ORIGIN to the letter. One label may stand for different
   * functions under different types, as 猫眼 does for films and shows.
   */
  label: string
}

const douban = (kind: DoubanKind): Source => ({
  label: '豆瓣',
  // The page comes fourth here, after the kind and ALL_HITS, so searchDouBanItem can't be listed
  // directly.
  search: (keyword, page) => searchDouBanItem(keyword, kind, ALL_HITS, page),
})

/**
 * For shows and entertainment, which are searched by item type instead of by a DoubanKind. The
 * label is that of the other factory, so users see one Douban.
 */
const doubanCategory = (type: ItemType): Source => ({
  label: '豆瓣',
  search: (keyword, page) => searchDouBanGeneralItemByCat(keyword, type, page),
})

/**
 * One search function serves several types, so the type is bound here and passed last:
 * bangumi(COMMON.BOOK) sends COMMON.BOOK with each search.
 */
const bangumi = (type: ItemType): Source => ({
  label: 'Bangumi',
  search: (keyword, page) => searchBangumiItem(keyword, page, type),
})

/** Among hits that are equally near, those of an earlier source go first. */
export const SOURCES: Readonly<Record<ItemType, readonly Source[]>> = {
  [COMMON.BOOK]: [
    douban('book'),
    { label: '微信阅读', search: searchWxReadItem },
    { label: '起点', search: searchQidianItem, most: 5 },
    { label: '晋江', search: searchJinJiangItem, most: 5 },
    { label: '长佩', search: searchChangpeiItem, most: 5 },
    { label: '亚马逊', search: searchAmazonCNItem, most: 5 },
    { label: 'goodreads', search: searchGoodReadsItem, most: 5 },
    { label: '七猫', search: searchQiMaoItem, most: 5 },
    { label: '番茄', search: searchFanQieItem, most: 5 },
    bangumi(COMMON.BOOK),
  ],
  [COMMON.MOVIE]: [
    douban('movie'),
    { label: 'TMDB', search: searchTMDBItem },
    { label: '猫眼', search: searchMaoyanItem, most: 5 },
    { label: '时光网', search: searchMtimeItem, most: 5 },
    { label: 'IMDB', search: searchIMDBItem },
    bangumi(COMMON.MOVIE),
    { label: '红果短剧', search: searchHongguoItem },
  ],
  [COMMON.SOUND]: [
    douban('music'),
    { label: '喜马拉雅', search: searchXiMalayaItem },
    { label: 'PodCasts', search: searchApplePodCastItem, most: 5 },
    { label: '漫播', search: searchManBoItem, most: 5 },
    { label: '猫耳', search: searchMaoErItem, most: 5 },
    { label: '极客时间', search: searchGeekItem, most: 5 },
    { label: '酷我音乐', search: searchKuWoItem, most: 5 },
    bangumi(COMMON.SOUND),
  ],
  [COMMON.SHOW]: [
    doubanCategory(COMMON.SHOW),
    { label: '猫眼', search: searchMaoYanShowItem },
    // No longer offered; some have chosen it before.
    { label: '秀动', search: searchXiuDongItem },
    { label: '大麦', search: searchDaMaiItem },
  ],
  [COMMON.ENTERTAINMENT]: [
    doubanCategory(COMMON.ENTERTAINMENT),
    { label: '猫眼', search: searchMaoYanShowItem },
    { label: 'IGDB', search: searchIGDBItem },
    { label: '明星大侦探', search: searchMzAppItem },
    { label: '美团点评', search: searchMTDPItem },
    bangumi(COMMON.ENTERTAINMENT),
  ],
}

/** A catalogue as a source of covers. */
export interface CoverSource extends Catalogue {
  /** It has its covers in a larger size too. */
  large?: boolean
  /** Only so many of its hits count, the nearest ones. */
  nearest?: number
}

/**
 * Gives two entries, the general search and then the search by kind, both with the same large
 * flag. Type and kind must name the same sort of work, as COMMON.BOOK and 'book' do; the compiler
 * doesn't check that they agree.
 */
const doubanCovers = (type: ItemType, kind: DoubanKind, large: boolean): CoverSource[] => [
  { search: (keyword, page) => searchDouBanGeneralItem(keyword, type, page), large },
  { ...douban(kind), large },
]

/**
 * Books and films alone have an entry; for another type the lookup gives undefined, which a caller
 * must handle. The limits are separate from those in SOURCES: 晋江 has a most of 5 there and none
 * here, while TMDB is held to its 2 nearest hits only here.
 */
export const COVER_SOURCES: Readonly<Partial<Record<ItemType, readonly CoverSource[]>>> = {
  [COMMON.BOOK]: [
    ...doubanCovers(COMMON.BOOK, 'book', false),
    { search: searchWxReadItem },
    { search: searchQidianItem, most: 5 },
    { search: searchJinJiangItem },
    { search: searchAmazonCNItem },
  ],
  [COMMON.MOVIE]: [
    ...doubanCovers(COMMON.MOVIE, 'movie', true),
    { search: searchMaoyanItem },
    { search: searchMtimeItem },
    { search: searchTMDBItem, large: true, nearest: 2 },
  ],
}
