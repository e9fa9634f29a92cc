/*
 * Runs the address functions for pictures against invented hosts, so no result hangs on real
 * settings. Most cases are tables of an address and the one expected from it, and many of them
 * differ from a neighbour in a single detail, such as a dot before the domain. Nothing is loaded:
 * the functions only turn one text into another or answer yes or no.
 */
import { describe, expect, it, vi } from 'vitest'
import {
  atPresentHost,
  getFeedThumbImage,
  getImageUrl,
  getItemThumbImage,
  getLabelThumbImage,
  getLargeCoverImage,
  getRankThumbImage,
  isDoubanImageUrl,
  isOssImageUrl,
  isWereadSmallCover,
  resolveFanqieCover,
} from './images'

// Vitest runs this before the imports, so the functions see these hosts; the factory therefore
// cannot use constants declared below it, such as OWN.
vi.mock('@/constants/settings', () => ({
  DOUBAN_IMAGE_BASE: 'https://covers.test/',
  DOUBAN_IMAGE_DOMAIN: 'douban.test',
  FANQIE_IMAGE_DOMAIN: 'fanqie.test',
  FANQIE_NOVEL_IMAGE_HOST: 'novel.test',
  HTTPS_COVER_DOMAINS: ['secure.test'],
  IMAGE_HOST: 'https://own.test',
  // Not set: it must match nothing.
  OSS_BUCKET_HOST: '',
  TMDB_IMAGE_BASE: 'https://tmdb.test',
  WEREAD_COVER_HOSTS: ['weread.test'],
}))

const OWN = 'https://own.test/a.jpg'
const OTHER = 'https://other.test/a.jpg'
const style = (name: string) => `?x-oss-process=style/${name}`

// Every text includes the empty text, so without the check for an unset host OTHER would count as
// own.
it('tells own pictures from others while a host is not set', () => {
  expect([OWN, OTHER, '', undefined].map(isOssImageUrl)).toEqual([true, false, false, false])
})

it('finds uploaded pictures where the server is now', () => {
  // The name ends in an underscore and five hexadecimal digits, the form of an upload. `photo.jpg`
  // lacks that ending, so its address stays although it also has /storage/ in it.
  const key = 'cover/%E6%9E%97_0ab1c.png?x-oss-process=style/item_thumb_wp'
  const other = 'https://other.test/storage/cover/photo.jpg'
  expect(atPresentHost(`http://127.0.0.1:8080/storage/${key}`)).toBe(`https://own.test/${key}`)
  expect(atPresentHost(`<a href="${other}"><img src='http://old/storage/feed/a_12345.jpg'>`)).toBe(
    `<a href="${other}"><img src='https://own.test/feed/a_12345.jpg'>`,
  )
  // Names with 24 hexadecimal digits count too, and the old host is replaced before the comparison
  // with the own one.
  expect(isOssImageUrl('http://old/storage/avatar/a_0123456789abcdef01234567.jpg')).toBe(true)
  expect(isOssImageUrl(other)).toBe(false)
})

// An empty chosen cover counts as none. A small cover already ends in the style's name, so it gets
// no second query.
it.each([
  ['nothing', {}, ''],
  ['an own cover', { image: OWN }, OWN + style('item_thumb_wp')],
  ['a small cover', { image: OWN + style('item_thumb_wp') }, OWN + style('item_thumb_wp')],
  ['a foreign cover', { image: OTHER }, OTHER],
  ['a chosen cover from elsewhere', { image: OWN, customImage: OTHER }, OTHER],
  ['a chosen own cover', { image: OTHER, customImage: OWN }, OWN + style('item_thumb_wp')],
  ['a bare name', { image: 's12.jpg', customImage: '' }, 'https://covers.test/s12.webp'],
])('makes a thumbnail of %s', (_name, covers, url) => {
  expect(getItemThumbImage(covers)).toBe(url)
})

it('leaves moving, foreign, small and missing pictures without a style', () => {
  const gif = 'https://own.test/a.gif'
  // The third member is what a GIF's address gains: the feed's thumbnails take the style, the
  // other two leave it out.
  for (const [thumb, name, gifStyle] of [
    [getFeedThumbImage, 'feed_thumb_wp', style('feed_thumb_wp')],
    [getLabelThumbImage, 'label_thumb_wp', ''],
    [getRankThumbImage, 'rank_thumb_wp', ''],
  ] as const) {
    const small = OWN + style(name)
    expect([OWN, small, gif, OTHER, ''].map(thumb)).toEqual([
      small,
      small,
      gif + gifStyle,
      OTHER,
      '',
    ])
  }
})

describe('getImageUrl', () => {
  // Only the scheme in front changes, not the one inside a query. `notsecure.test` ends in
  // `secure.test` but without a dot before it, so it stays on http. The Fanqie address loses its
  // query along with its old host.
  it.each([
    ['http://img3.douban.test/view/p1.jpg', 'https://img2.douban.test/view/p1.jpg'],
    ['http://img.secure.test/a.jpg?x=http://b', 'https://img.secure.test/a.jpg?x=http://b'],
    ['http://p3.fanqie.test/novel/a?sign=1', 'https://novel.test/novel/a'],
    ['http://insecure.test/a.jpg', 'http://insecure.test/a.jpg'],
    ['http://notsecure.test/a.jpg', 'http://notsecure.test/a.jpg'],
    ['file:///covers/a.jpg', 'file:///covers/a.jpg'],
  ])('shows %s from %s', (image, url) => {
    expect(getImageUrl({ image })).toBe(url)
  })

  it('asks for large posters only when told to', () => {
    // The large form changes both the size in the path and the ending, .jpg to .webp. A chosen
    // cover is returned before either step.
    const image = 'https://img1.douban.test/s_ratio_poster/p1.jpg'
    expect(getImageUrl({ image })).toBe(image)
    expect(getImageUrl({ image, large: true })).toBe(
      'https://img1.douban.test/l_ratio_poster/p1.webp',
    )
    expect(getImageUrl({ image, large: true, customImage: OTHER })).toBe(OTHER)
  })
})

it.each([
  ['https://tmdb.test/t/p/w342/a.jpg', 'https://tmdb.test/t/p/w780/a.jpg'],
  ['https://x.test/m_ratio_poster/a.jpg', 'https://x.test/l_ratio_poster/a.webp'],
  ['https://weread.test/1/s_a_b.jpg', 'https://weread.test/1/t9_a_b.jpg'],
  ['https://weread.test/1/t7_a.jpg', 'https://weread.test/1/t9_a.jpg'],
  ['https://weread.test/1/t9_a.jpg', 'https://weread.test/1/t9_a.jpg'],
  ['https://other.test/1/s_a.jpg', 'https://other.test/1/s_a.jpg'],
  ['', ''],
])('enlarges %s to %s', (url, large) => {
  expect(getLargeCoverImage(url)).toBe(large)
  // A WeRead cover is small exactly when enlarging changes it: t9 is already the largest form and
  // stays.
  expect(isWereadSmallCover(url)).toBe(url !== large && url.includes('weread'))
})

// The marker /tos-cn-i- counts only in the path: in the second row it stands in the query, which
// is cut off before the check. With two names before the domain, as in `a.b`, the address stays
// whole.
it.each([
  ['http://p3.fanqie.test/tos-cn-i-1/a?sign=1', 'https://p3.fanqie.test/tos-cn-i-1/a?sign=1'],
  ['https://p3.fanqie.test/a~b.image?from=/tos-cn-i-1', 'https://novel.test/a~b.image'],
  ['https://a.b.fanqie.test/a?sign=1', 'https://a.b.fanqie.test/a?sign=1'],
  ['https://other.test/a?sign=1', 'https://other.test/a?sign=1'],
  ['', ''],
])('resolves the Fanqie cover %s to %s', (url, resolved) => {
  expect(resolveFanqieCover(url)).toBe(resolved)
})

// Case and port do not matter. What stands before an @ is a user's name and password, so the last
// host is `other.test`.
it('recognises Douban by the host alone', () => {
  expect(
    [
      'https://IMG9.douban.test:443/a.jpg',
      'https://douban.test/a.jpg',
      'https://mydouban.test/a.jpg',
      'https://other.test/?douban.test/a.jpg',
      'https://douban.test:x@other.test/a.jpg',
    ].map(isDoubanImageUrl),
  ).toEqual([true, true, false, false, false])
})
