import type { SearchOriginTable } from '@/types/search'

/** The sources that users may choose for a type, by their labels in `SOURCES`, as the screen lists them. */
export const SEARCH_ORIGIN: Readonly<Required<SearchOriginTable>> = {
  book: [
    '豆瓣',
    '微信阅读',
    '起点',
    '晋江',
    '亚马逊',
    '七猫',
    '番茄',
    '长佩',
    'goodreads',
    'Bangumi',
  ],
  movie: ['豆瓣', '猫眼', '时光网', 'IMDB', 'TMDB', 'Bangumi', '红果短剧'],
  sound: ['豆瓣', '酷我音乐', '喜马拉雅', '漫播', '猫耳', '极客时间', 'PodCasts', 'Bangumi'],
  show: ['豆瓣', '猫眼', '大麦'],
  entertainment: ['豆瓣', 'IGDB', '明星大侦探', '美团点评', '猫眼', 'Bangumi'],
}

/** The sources of a user who has not chosen any. */
export const SEARCH_ORIGIN_DEFAULT: Readonly<Required<SearchOriginTable>> = {
  book: ['豆瓣', '微信阅读', '起点', '晋江', '亚马逊', '七猫', '番茄', '长佩'],
  movie: ['豆瓣', '猫眼', '时光网', 'TMDB', '红果短剧'],
  sound: ['豆瓣', '酷我音乐', '漫播', '猫耳', '极客时间', 'PodCasts'],
  show: ['豆瓣', '猫眼', '大麦'],
  entertainment: ['豆瓣', 'IGDB', '明星大侦探', '美团点评', '猫眼'],
}
