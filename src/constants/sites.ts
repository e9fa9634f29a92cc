/**
 * The outside catalogues: where they are and what opens them. Each value is read from the
 * environment by its full name. A catalogue whose address or key is empty answers nothing.
 */

/** The catalogues that serve web pages expect a desktop browser. */
export const DESKTOP_USER_AGENT =
  'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/94.0.4606.61 Safari/537.36'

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
