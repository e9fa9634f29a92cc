/** Records hold this code for works found at Amazon China. */
export const AMAZON_CN_ORIGIN = 'amazon-cn'

/** Where a work's data came from: the code that records hold, and the name shown in every language. */
export const ORIGIN_NAMES: ReadonlyMap<string, string> = new Map([
  ['qidian', '起点'],
  [AMAZON_CN_ORIGIN, '亚马逊(中国)'],
  ['douban', '豆瓣'],
  ['mtime', '时光网'],
  ['tmdb', 'TMDB'],
  ['letterboxd', 'Letterboxd'],
  ['fanqie', '番茄'],
  ['wx-read', '微信阅读'],
  ['jinjiang', '晋江'],
  ['changpei', '长佩文学'],
  ['goodreads', 'goodreads'],
  ['qimao', '七猫'],
  ['maoyan', '猫眼'],
  ['ximalay', '喜马拉雅'],
  ['manbo', '漫播'],
  ['maoer', '猫耳'],
  ['kuwo', '酷我音乐'],
  ['igdb', 'IGDB'],
  ['bangumi', 'Bangumi'],
  ['hongguo', '红果短剧'],
  ['imdb', 'IMDB'],
  ['mzapp', '明星大侦探'],
  ['mtdp', '美团点评'],
  ['geek', '极客时间'],
  ['applepodcast', 'Podcasts'],
  ['damai', '大麦'],
  ['showstart', '秀动'],
  ['local', '本地'],
])
