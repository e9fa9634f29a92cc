import {
  DOUBAN_IMAGE_BASE,
  DOUBAN_IMAGE_DOMAIN,
  FANQIE_IMAGE_DOMAIN,
  FANQIE_NOVEL_IMAGE_HOST,
  HTTPS_COVER_DOMAINS,
  IMAGE_HOST,
  OSS_BUCKET_HOST,
  TMDB_IMAGE_BASE,
  WEREAD_COVER_HOSTS,
} from '@/constants/settings'

export interface Covers {
  /** The catalogue's cover. */
  image?: string | null
  /** The one that the user chose; it always goes first. */
  customImage?: string | null
}

const hostOf = (url: string): string =>
  /^https?:\/\/(?:[^/?#]*@)?([^/?#:]+)/i.exec(url)?.[1].toLowerCase() ?? ''

const inDomain = (host: string, domain: string): boolean =>
  domain !== '' && (host === domain || host.endsWith(`.${domain}`))

const HAS_SCHEME = /^[a-z]+:/i

const toHttps = (url: string): string => url.replace(/^http:/i, 'https:')

/** By the form of its name: nobody else's picture is to be looked for on our server. */
const UPLOADED =
  /https?:\/\/[^\s"'<>/?#]+\/storage\/((?:feed|cover|ticket|avatar)\/[^\s"'<>/?#]+_(?:[\da-f]{5}|[\da-f]{24})\.\w+)/gi

/**
 * Records hold the address that the server had when a picture was uploaded. It may be reached by
 * another name or port today, and each device may use one of its own. Takes an address or HTML.
 */
export const atPresentHost = (text: string): string =>
  IMAGE_HOST && text.includes('/storage/') ? text.replace(UPLOADED, `${IMAGE_HOST}/$1`) : text

/** Whether the picture was uploaded through the app. */
export const isOssImageUrl = (url: string | null | undefined): boolean =>
  // A host that is not set would be found in every address.
  [OSS_BUCKET_HOST, IMAGE_HOST].some(
    (host) => host !== '' && atPresentHost(url ?? '').includes(host),
  )

/** Avatars of other services may have plain http addresses; the app's own are as they are. */
export const getAvatarUrl = (avatar: string): string =>
  isOssImageUrl(avatar) ? avatar : toHttps(avatar)

/** Douban delivers its pictures only to requests that seem to come from its own pages. */
export const isDoubanImageUrl = (url: string): boolean => inDomain(hostOf(url), DOUBAN_IMAGE_DOMAIN)

/** The app's own storage makes smaller versions by the name of a style; other hosts do not. */
const withStyle = (url: string, style: string): string =>
  isOssImageUrl(url) && !url.endsWith(style) ? `${url}?x-oss-process=style/${style}` : url

/** A still of an animated picture would be no good. */
const withStillStyle = (url: string, style: string): string =>
  url.includes('.gif') ? url : withStyle(url, style)

export const getFeedThumbImage = (url: string): string => withStyle(url, 'feed_thumb_wp')
export const getLabelThumbImage = (url: string): string => withStillStyle(url, 'label_thumb_wp')
export const getRankThumbImage = (url: string): string => withStillStyle(url, 'rank_thumb_wp')

/** Covers from Fanqie's search are signed and expire; the novel-image host keeps them. */
export function resolveFanqieCover(url: string): string {
  const host = hostOf(url)
  const server = host.slice(0, -FANQIE_IMAGE_DOMAIN.length - 1)
  if (!inDomain(host, FANQIE_IMAGE_DOMAIN) || !server || server.includes('.')) return url
  const path = url.replace(/^https?:\/\/[^/?#]+/i, '').replace(/\?.*$/s, '')
  if (path.includes('/tos-cn-i-')) return toHttps(url)
  return FANQIE_NOVEL_IMAGE_HOST ? `https://${FANQIE_NOVEL_IMAGE_HOST}${path}` : url
}

const enlargeDoubanPoster = (url: string): string =>
  url.includes('_ratio_poster')
    ? url.replace(/[sm]_ratio_poster/, 'l_ratio_poster').replace('.jpg', '.webp')
    : url

const WEREAD_SMALL_FILE = /\/(?:s|t[1-8])_([^/]+)$/

export const isWereadSmallCover = (url: string): boolean =>
  WEREAD_COVER_HOSTS.includes(hostOf(url)) && WEREAD_SMALL_FILE.test(url)

/** The catalogue's larger version of a cover, where its address tells how to ask for it. */
export function getLargeCoverImage(url: string): string {
  if (isWereadSmallCover(url)) return url.replace(WEREAD_SMALL_FILE, '/t9_$1')
  if (hostOf(url) !== '' && hostOf(url) === hostOf(TMDB_IMAGE_BASE)) {
    return url.replace('/t/p/w342', '/t/p/w780')
  }
  return enlargeDoubanPoster(url)
}

/** Brings a catalogue's address into the form under which its host answers today. */
function resolveCatalogueCover(url: string): string {
  const host = hostOf(url)
  // Older records name Douban's third picture server, whose pictures the second one serves.
  if (isDoubanImageUrl(url)) return toHttps(url).replace('//img3.', '//img2.')
  if (HTTPS_COVER_DOMAINS.some((domain) => inDomain(host, domain))) return toHttps(url)
  return resolveFanqieCover(url)
}

/** The address under which a cover is shown; empty without one. */
export function getImageUrl({ image, customImage, large }: Covers & { large?: boolean }): string {
  if (customImage) return customImage
  if (!image) return ''
  if (!HAS_SCHEME.test(image)) {
    // Older records hold Douban's bare file names.
    return DOUBAN_IMAGE_BASE && DOUBAN_IMAGE_BASE + image.replace('.jpg', '.webp')
  }
  const url = resolveCatalogueCover(image)
  return large ? enlargeDoubanPoster(url) : url
}

/** The same in a small version, where there is one. */
export function getItemThumbImage({ image, customImage }: Covers): string {
  const cover = customImage || image
  return cover && isOssImageUrl(cover)
    ? withStyle(cover, 'item_thumb_wp')
    : getImageUrl({ image, customImage })
}
