/**
 * The outside catalogues: where they are and what opens them. Each value is read from the
 * environment by its full name. A catalogue whose address or key is empty answers nothing.
 */

export const chromeOnMac = (version: string): string =>
  `Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/${version} Safari/537.36`

/** The catalogues that serve web pages expect a desktop browser. */
export const DESKTOP_USER_AGENT = chromeOnMac('94.0.4606.61')
/** Some expect a phone. */
export const PHONE_USER_AGENT =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.0 Mobile/15E148 Safari/604.1'

export const DOUBAN_BASE = process.env.EXPO_PUBLIC_DOUBAN_BASE || 'https://www.douban.com'
export const DOUBAN_BOOK_BASE =
  process.env.EXPO_PUBLIC_DOUBAN_BOOK_BASE || 'https://book.douban.com'
export const DOUBAN_MOVIE_BASE =
  process.env.EXPO_PUBLIC_DOUBAN_MOVIE_BASE || 'https://movie.douban.com'
export const DOUBAN_MUSIC_BASE =
  process.env.EXPO_PUBLIC_DOUBAN_MUSIC_BASE || 'https://music.douban.com'
export const DOUBAN_MOBILE_BASE =
  process.env.EXPO_PUBLIC_DOUBAN_MOBILE_BASE || 'https://m.douban.com'
/** Short texts that Douban's mobile site sends along; it answers without them too. */
export const DOUBAN_USER_CK = process.env.EXPO_PUBLIC_DOUBAN_USER_CK || ''
export const DOUBAN_INTERESTS_CK = process.env.EXPO_PUBLIC_DOUBAN_INTERESTS_CK || ''

export const ITUNES_BASE = process.env.EXPO_PUBLIC_ITUNES_BASE || 'https://itunes.apple.com'

/** Without the version, which the paths begin with. */
export const TMDB_BASE_URL = process.env.EXPO_PUBLIC_TMDB_BASE_URL || 'https://api.themoviedb.org'
export const TMDB_API_KEY = process.env.EXPO_PUBLIC_TMDB_API_KEY || ''

export const BANGUMI_BASE = process.env.EXPO_PUBLIC_BANGUMI_BASE || 'https://api.bgm.tv'
/** Bangumi wants to know who asks; empty names the app and its version. */
export const BANGUMI_USER_AGENT = process.env.EXPO_PUBLIC_BANGUMI_USER_AGENT || ''

export const HONGGUO_BASE = process.env.EXPO_PUBLIC_HONGGUO_BASE || ''
export const MTIME_BASE = process.env.EXPO_PUBLIC_MTIME_BASE || 'https://front-gateway.mtime.com'
export const MAOYAN_BASE = process.env.EXPO_PUBLIC_MAOYAN_BASE || 'https://m.maoyan.com'
export const MAOYAN_SHOW_BASE = process.env.EXPO_PUBLIC_MAOYAN_SHOW_BASE || ''
/** IMDb's suggestions, and the site that they belong to. */
export const IMDB_BASE = process.env.EXPO_PUBLIC_IMDB_BASE || 'https://v3.sg.media-imdb.com'
export const IMDB_SITE = process.env.EXPO_PUBLIC_IMDB_SITE || 'https://www.imdb.com'

export const XIMALAYA_BASE = process.env.EXPO_PUBLIC_XIMALAYA_BASE || 'https://www.ximalaya.com'
/** A service that answers with the signature of this moment, which Ximalaya wants in a header. */
export const XIMALAYA_SIGNER = process.env.EXPO_PUBLIC_XIMALAYA_SIGNER || ''
/** Kuwo's interface for phones, and its web site. */
export const KUWO_BASE = process.env.EXPO_PUBLIC_KUWO_BASE || 'https://m.kuwo.cn'
export const KUWO_SITE = process.env.EXPO_PUBLIC_KUWO_SITE || 'http://www.kuwo.cn'
export const GEEK_BASE = process.env.EXPO_PUBLIC_GEEK_BASE || 'https://time.geekbang.org'
export const MANBO_BASE = process.env.EXPO_PUBLIC_MANBO_BASE || ''
export const MANBO_SIGN = process.env.EXPO_PUBLIC_MANBO_SIGN || ''
export const MANBO_USER_AGENT = process.env.EXPO_PUBLIC_MANBO_USER_AGENT || ''
export const MAOER_BASE = process.env.EXPO_PUBLIC_MAOER_BASE || 'https://www.missevan.com'

export const CHANGPEI_BASE = process.env.EXPO_PUBLIC_CHANGPEI_BASE || 'https://www.gongzicp.com'
export const JINJIANG_BASE = process.env.EXPO_PUBLIC_JINJIANG_BASE || 'https://www.jjwxc.net'
export const JINJIANG_STATIC_BASE =
  process.env.EXPO_PUBLIC_JINJIANG_STATIC_BASE || 'https://static.jjwxc.net'
export const QIDIAN_BASE = process.env.EXPO_PUBLIC_QIDIAN_BASE || 'https://www.qidian.com'
/** The value of the cookie `w_tsfp`, which tells browsers from robots. */
export const QIDIAN_COOKIE = process.env.EXPO_PUBLIC_QIDIAN_COOKIE || ''
export const WEREAD_BASE = process.env.EXPO_PUBLIC_WEREAD_BASE || 'https://weread.qq.com'
/** Answers for the user who has the key; without the path. */
export const WEREAD_GATEWAY = process.env.EXPO_PUBLIC_WEREAD_GATEWAY || 'https://i.weread.qq.com'
/** The site, and the addresses that its export archive uses for films. */
export const LETTERBOXD_BASE = process.env.EXPO_PUBLIC_LETTERBOXD_BASE || 'https://letterboxd.com'
export const LETTERBOXD_SHORT_BASE =
  process.env.EXPO_PUBLIC_LETTERBOXD_SHORT_BASE || 'https://boxd.it'
export const LETTERBOXD_USER_AGENT = chromeOnMac('120.0.0.0')
export const AMAZON_CN_BASE = process.env.EXPO_PUBLIC_AMAZON_CN_BASE || 'https://www.amazon.cn'
export const GOODREADS_BASE = process.env.EXPO_PUBLIC_GOODREADS_BASE || 'https://www.goodreads.com'
export const GOODREADS_KEY = process.env.EXPO_PUBLIC_GOODREADS_KEY || ''
export const GOODREADS_SIGNATURE = process.env.EXPO_PUBLIC_GOODREADS_SIGNATURE || ''
export const GOODREADS_TIMESTAMP = process.env.EXPO_PUBLIC_GOODREADS_TIMESTAMP || ''
export const GOODREADS_NONCE = process.env.EXPO_PUBLIC_GOODREADS_NONCE || ''
export const QIMAO_BASE = process.env.EXPO_PUBLIC_QIMAO_BASE || 'https://www.qimao.com'
export const FANQIE_BASE = process.env.EXPO_PUBLIC_FANQIE_BASE || 'https://fanqienovel.com'
/** A service that answers a query with its signed form; without one it goes unsigned. */
export const FANQIE_SIGNER = process.env.EXPO_PUBLIC_FANQIE_SIGNER || ''
/**
 * Fanqie writes with characters of its own font. A JSON object: their code points in decimal, and the
 * characters that they stand for.
 */
export const FANQIE_CHARACTERS = process.env.EXPO_PUBLIC_FANQIE_CHARACTERS || '{}'

/** DaMai's gateway, and its site for phones, from which the gateway expects its callers. */
export const DAMAI_BASE = process.env.EXPO_PUBLIC_DAMAI_BASE || 'https://mtop.damai.cn'
export const DAMAI_SITE = process.env.EXPO_PUBLIC_DAMAI_SITE || 'https://m.damai.cn'
export const DAMAI_APP_KEY = process.env.EXPO_PUBLIC_DAMAI_APP_KEY || ''
export const DAMAI_CHANNEL = process.env.EXPO_PUBLIC_DAMAI_CHANNEL || ''
export const SHOWSTART_BASE = process.env.EXPO_PUBLIC_SHOWSTART_BASE || ''
export const SHOWSTART_TOKEN = process.env.EXPO_PUBLIC_SHOWSTART_TOKEN || ''
export const SHOWSTART_TIME = process.env.EXPO_PUBLIC_SHOWSTART_TIME || ''
export const IGDB_BASE = process.env.EXPO_PUBLIC_IGDB_BASE || 'https://www.igdb.com'
export const IGDB_IMAGE_BASE = process.env.EXPO_PUBLIC_IGDB_IMAGE_BASE || 'https://images.igdb.com'
export const MTDP_BASE = process.env.EXPO_PUBLIC_MTDP_BASE || ''
export const MTDP_DEVICE_ID = process.env.EXPO_PUBLIC_MTDP_DEVICE_ID || ''
export const MZAPP_BASE = process.env.EXPO_PUBLIC_MZAPP_BASE || ''

/** A cloud drive for devices without the maker's module, with requests of our own making. */
export const DRIVE_BASE = process.env.EXPO_PUBLIC_DRIVE_BASE || ''
