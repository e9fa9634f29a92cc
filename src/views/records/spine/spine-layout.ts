/*
 * Works out the size of a book's spine and how title, author and bookmark ribbon share it. The
 * length of the texts and a hash of the id set the height; pages, height and the smallest wanted
 * print set the width. The ribbon is cut to that width, and its length then decides how much
 * height is left to the texts, so these steps cannot change places. Lengths are worked out before
 * the size ratio and multiplied by it at the end, except for the ribbon, which starts from the
 * final size.
 */
import { scale } from '@/theme/scale'
import type { TimeInfoRound } from '@/types/record'
import { clamp } from '@/utils/numbers'
import {
  getSpineBookmarkProgress,
  getSpineBookmarkRibbon,
  type SpineRibbonLayout,
} from './spine-ribbon'
import {
  fitText,
  neededWidth,
  prepareAuthor,
  prepareTitle,
  type SpineFont,
  type SpineTextLayout,
} from './spine-text'

interface PageCounts {
  page?: unknown
  pages?: unknown
}

/** What a spine is made from. */
export interface SpineBook {
  id?: string
  title?: string
  status?: number
  shua?: number
  timeInfo?: readonly (TimeInfoRound | null)[]
  info?: PageCounts & { title?: string }
  extra?: PageCounts
}

/** Lengths in points. */
export interface SpineLayout {
  width: number
  height: number
  /** At the bottom; at the top too, unless a ribbon hangs there. */
  padding: number
  paddingTop: number
  /** Between title and author. */
  gap: number
  title: SpineTextLayout
  author: SpineTextLayout
  ribbon: SpineRibbonLayout | null
}

interface SpineOptions {
  /** Before the size ratio. */
  maxWidth: number
  maxHeight: number
  titleFont: SpineFont
  authorFont: SpineFont
  minimumFontSize: number
  sizeRatio?: number
  showBookmark?: boolean
}

const LEAST_HEIGHT = 0.62
const USUAL_HEIGHT = 0.8
const USUAL_PAGES = 300
const PAGES_TEXT = /^\s*(\d+(?:\.\d+)?)\s*页?\s*$/u

/**
 * The first count that is neither null nor undefined decides: an unreadable one in info is not
 * made up for by extra but gives 300. A text such as "320 页" counts as 320.
 */
function pagesOf({ info, extra }: SpineBook): number {
  const count = info?.page ?? info?.pages ?? extra?.page ?? extra?.pages
  const pages = typeof count === 'string' ? Number(PAGES_TEXT.exec(count)?.[1]) : count
  return typeof pages === 'number' && Number.isFinite(pages) && pages > 0 ? pages : USUAL_PAGES
}

/** In layout units: thick books have broad spines, and so have short ones. */
export function getSpineWidth(book: SpineBook, heightRatio: number = USUAL_HEIGHT): number {
  // 200 pages make a width of 37 at a height ratio of 0.8 and of 42 at 0.62.
  const stretch = Math.sqrt(USUAL_HEIGHT / clamp(heightRatio, LEAST_HEIGHT, 1))
  return Math.round(clamp((14 + 0.115 * pagesOf(book)) * stretch, 24, 100))
}

/** From 0 to 1, always the same for the same id: FNV-1a with the last mix of MurmurHash3. */
function hashOf(id: string): number {
  if (id === '') return 0.5
  let hash = 2166136261
  for (let i = 0; i < id.length; i += 1) hash = Math.imul(hash ^ id.charCodeAt(i), 16777619)
  hash = Math.imul(hash ^ (hash >>> 16), 2246822507)
  hash = Math.imul(hash ^ (hash >>> 13), 3266489909)
  // The unsigned shift keeps the result from being negative, the divisor keeps it below 1.
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967295
}

/** The same book gets the same spine for the same screen, fonts and settings. */
export function getSpineLayout(
  book: SpineBook,
  authorText: string,
  {
    maxWidth,
    maxHeight,
    titleFont,
    authorFont,
    minimumFontSize,
    sizeRatio = 1,
    showBookmark = false,
  }: SpineOptions,
): SpineLayout {
  const title = prepareTitle(book.title ?? '', titleFont)
  const author = prepareAuthor(authorText, authorFont)
  const hasAuthor = authorText !== ''

  const titleExtent = Math.max(1, title.extent)
  const extent = titleExtent + author.extent
  const fullness = extent / (extent + scale(164))
  const variation = hashOf(book.id ?? '') * 0.22 * (1 - 0.35 * fullness)
  // Texts as long as scale(164) with a hash of 0.5 give 0.62 + 0.12 + 0.09 = 0.83. Very long texts
  // with a high hash would pass 1, hence the limit.
  const heightRatio = Math.min(1, LEAST_HEIGHT + 0.24 * fullness + variation)

  const height = maxHeight * heightRatio
  const padding = Math.min(scale(16), height / 8)
  const gap = hasAuthor ? Math.min(scale(12), (height - 2 * padding) / 10) : 0
  const titleShare = hasAuthor ? clamp(titleExtent / extent, 0.45, 0.8) : 1
  const roomsUnder = (top: number) => {
    const room = Math.max(1, height - top - padding - gap)
    return { title: room * titleShare, author: hasAuthor ? room - room * titleShare : 0 }
  }

  const sideInset = scale(2)
  const rooms = roomsUnder(padding)
  // maxWidth has the last word, so a long text can still end up smaller than minimumFontSize.
  const width = Math.min(
    maxWidth,
    Math.max(
      scale(getSpineWidth(book, heightRatio)),
      neededWidth(title, rooms.title, minimumFontSize) + 2 * sideInset,
      neededWidth(author, rooms.author, minimumFontSize) + 2 * sideInset,
    ),
  )

  const ribbon =
    showBookmark && getSpineBookmarkProgress(book)
      ? getSpineBookmarkRibbon(width * sizeRatio, height * sizeRatio)
      : null
  // The ribbon already holds the size ratio, so it is divided out here. The second limit leaves
  // the texts scale(24) of height under a long ribbon, as far as the spine is high enough for
  // that.
  const paddingTop = ribbon
    ? Math.min(
        Math.max(padding, (ribbon.height - ribbon.lip + scale(4)) / sizeRatio),
        Math.max(padding, height - padding - gap - scale(24)),
      )
    : padding
  const { title: titleRoom, author: authorRoom } = roomsUnder(paddingTop)

  const innerWidth = Math.max(1, width - 2 * sideInset)
  const sized = (text: SpineTextLayout): SpineTextLayout => ({
    ...text,
    width: text.width * sizeRatio,
    height: text.height * sizeRatio,
    fontSize: text.fontSize * sizeRatio,
    lineHeight: text.lineHeight * sizeRatio,
  })
  return {
    width: width * sizeRatio,
    height: height * sizeRatio,
    padding: padding * sizeRatio,
    paddingTop: paddingTop * sizeRatio,
    gap: gap * sizeRatio,
    title: sized(fitText(title, innerWidth, titleRoom)),
    author: sized(fitText(author, innerWidth, authorRoom)),
    ribbon,
  }
}
