import { device } from '@/platform/device'

/**
 * What a build can set. Each is read from the environment by its full name, because the bundler
 * puts the values in by text. In the browser the page's own server is the default.
 */
const own = (path: string): string => (device.origin ? device.origin + path : '')

const list = (text: string): string[] => text.split(',').filter(Boolean)

/** The app server's interface. */
export const API_BASE = process.env.EXPO_PUBLIC_API_BASE || own('/api')
/** Sends outside requests for the browser, which may not make them itself. */
export const RELAY_URL = process.env.EXPO_PUBLIC_RELAY_URL || own('/relay')
/** Answers the newest version and the texts for inviting friends. */
export const REMOTE_CONFIG_URL = process.env.EXPO_PUBLIC_REMOTE_CONFIG_URL || own('/config.json')

const CALENDAR_HOST = process.env.EXPO_PUBLIC_CALENDAR_HOST || ''
/** What calendar apps subscribe to; our own server answers it, too. */
export const CALENDAR_URL = CALENDAR_HOST
  ? `https://${CALENDAR_HOST}/api/calendar/feed`
  : API_BASE.endsWith('/api')
    ? `${API_BASE}/calendar/feed`
    : ''

/** Our own server stores pictures and backups beside its interface. */
export const STORAGE = API_BASE.endsWith('/api') ? API_BASE.replace(/\/api$/, '/storage') : ''
/** Where uploaded pictures are stored, and the host that delivers them. */
export const OSS_BUCKET_HOST = process.env.EXPO_PUBLIC_OSS_BUCKET_HOST || STORAGE
export const IMAGE_HOST = process.env.EXPO_PUBLIC_IMAGE_HOST || STORAGE

/**
 * The folder of the font files that the app offers; without it none is offered. Browsers reach it
 * through the relay, which must know its host.
 */
export const FONT_BASE_URL = process.env.EXPO_PUBLIC_FONT_BASE_URL || ''

/** The app's web site, and the picture beside an invitation. */
export const APP_SITE_URL = process.env.EXPO_PUBLIC_APP_SITE_URL || ''
export const SHARE_LOGO_URL = process.env.EXPO_PUBLIC_SHARE_LOGO_URL || ''
/** Where a newer version of the app is found; browsers get it with the page. */
export const UPDATE_URL = {
  android: APP_SITE_URL,
  ios: process.env.EXPO_PUBLIC_APP_STORE_URL || '',
  web: '',
}[device.os]

/** How the passwords of protected backups begin; without it such backups stay closed. */
export const ARCHIVE_PASSWORD_START = process.env.EXPO_PUBLIC_ARCHIVE_PASSWORD_START || ''

/** Who makes the app and how they are reached, as the privacy policy and the contact page say it. */
export const DEVELOPER_NAME = process.env.EXPO_PUBLIC_DEVELOPER_NAME || ''
export const SUPPORT_EMAIL = process.env.EXPO_PUBLIC_SUPPORT_EMAIL || ''
/** A page of the web for feedback, and a WeChat mini program for it. */
export const FEEDBACK_URL = process.env.EXPO_PUBLIC_FEEDBACK_URL || ''
export const WECHAT_MINI_PROGRAM_ID = process.env.EXPO_PUBLIC_WECHAT_MINI_PROGRAM_ID || ''
/** Without a contact nothing leads to the contact page. */
export const HAS_CONTACT = SUPPORT_EMAIL !== '' || WECHAT_MINI_PROGRAM_ID !== ''

export const WECHAT_APP_ID = process.env.EXPO_PUBLIC_WECHAT_APP_ID || ''
export const WECHAT_UNIVERSAL_LINK = process.env.EXPO_PUBLIC_WECHAT_UNIVERSAL_LINK || ''
export const WECHAT_API_HOST =
  process.env.EXPO_PUBLIC_WECHAT_API_HOST || 'https://api.weixin.qq.com'

/** Covers of books from Douban are bare file names; this address completes them. */
export const DOUBAN_IMAGE_BASE =
  process.env.EXPO_PUBLIC_DOUBAN_IMAGE_BASE || 'https://img2.doubanio.com/view/subject/l/public/'

/** Douban's picture host answers only a browser that seems to come from Douban's own pages. */
export const DOUBAN_IMAGE_HEADERS = {
  Referer: process.env.EXPO_PUBLIC_DOUBAN_SITE || 'https://www.douban.com/',
  'User-Agent':
    'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/114.0.0.0 Safari/537.36',
}

/** Covers lie on these hosts; a domain counts with its subdomains. An empty one matches nothing. */
export const DOUBAN_IMAGE_DOMAIN = process.env.EXPO_PUBLIC_DOUBAN_IMAGE_DOMAIN || 'doubanio.com'
export const TMDB_IMAGE_BASE = process.env.EXPO_PUBLIC_TMDB_IMAGE_BASE || 'https://image.tmdb.org'
export const WEREAD_COVER_HOSTS = list(
  process.env.EXPO_PUBLIC_WEREAD_COVER_HOSTS ||
    'cdn.weread.qq.com,rescdn.qqmail.com,wfqqreader-1252317822.image.myqcloud.com',
)
export const FANQIE_IMAGE_DOMAIN = process.env.EXPO_PUBLIC_FANQIE_IMAGE_DOMAIN || 'fqnovelpic.com'
/** Delivers Fanqie's covers without the signature that lets their first address expire. */
export const FANQIE_NOVEL_IMAGE_HOST = process.env.EXPO_PUBLIC_FANQIE_NOVEL_IMAGE_HOST || ''
/** Catalogues that still name plain http addresses although their pictures come over https too. */
export const HTTPS_COVER_DOMAINS = list(
  process.env.EXPO_PUBLIC_HTTPS_COVER_DOMAINS ||
    'bgm.tv,mtime.cn,meituan.net,xmcdn.com,kuwo.cn,mzstatic.com',
)

/** Services that draw posters; users can name others in the app. */
export const OPENAI_API_BASE =
  process.env.EXPO_PUBLIC_OPENAI_API_BASE || 'https://api.openai.com/v1'
export const SEEDREAM_API_BASE =
  process.env.EXPO_PUBLIC_SEEDREAM_API_BASE || 'https://ark.cn-beijing.volces.com/api/v3'
/** Settings that still name this one move to the present address. */
export const FORMER_SEEDREAM_API_BASE =
  process.env.EXPO_PUBLIC_FORMER_SEEDREAM_API_BASE ||
  'https://ark.ap-southeast.bytepluses.com/api/v3'
