/*
 * Lists the font families by platform and language, and finds by family either the row of a font
 * that is fetched as a file or the name to show. Both lookups search flat lists that are joined
 * once, when the module loads, and take the first match. The order of joining therefore decides
 * between two rows of the same family.
 */
import type { Language } from '@/types/language'

/**
 * Whether a font comes as a file is told by `files`, not by `size`: the iOS rows have a size and
 * no files. A row without files does not count as ready in isFontReady.
 */
export interface DownloadableFont {
  /** As text styles name it. */
  family: string
  /** In the script of its language. */
  name?: string
  /** Megabytes to download. */
  size?: number
  /** Names in the fonts folder, at home and on the device. */
  files?: { regular: string }
}

type FontCatalog = Record<Language, readonly DownloadableFont[]>

/**
 * These rows have no name, so getFontDisplayName shows the family itself.
 */
const familiesOnly = (...families: string[]): DownloadableFont[] =>
  families.map((family) => ({ family }))

/**
 * getDownloadableFont does not search these rows, so restoreFont leaves their families to
 * activateFont.
 */
export const IOS_FONT_CATALOG: FontCatalog = {
  zh_cn: [
    { family: 'Songti SC', name: '宋体', size: 41.7 },
    { family: 'Kaiti SC', name: '楷体', size: 63 },
    { family: 'Yuanti SC', name: '圆体', size: 44.3 },
    { family: 'Lantinghei SC', name: '兰亭黑', size: 24.1 },
    { family: 'Hiragino Sans GB', name: '冬青黑体', size: 19.7 },
    { family: 'HanziPen SC', name: '翩翩体', size: 46.4 },
    { family: 'Hannotate SC', name: '手札体', size: 47.7 },
    { family: 'Yuppy SC', name: '雅痞', size: 12 },
  ],
  zh_tw: [
    { family: 'Songti TC', name: '宋體', size: 41.7 },
    { family: 'Kaiti TC', name: '楷體', size: 63 },
    { family: 'Yuanti TC', name: '圓體', size: 44.3 },
    { family: 'Lantinghei TC', name: '蘭亭黑', size: 24.1 },
    { family: 'Hiragino Sans TC', name: '冬青黑體', size: 13.5 },
    { family: 'HanziPen TC', name: '翩翩體', size: 46.4 },
    { family: 'Hannotate TC', name: '手札體', size: 47.7 },
    { family: 'Yuppy TC', name: '雅痞', size: 12.3 },
  ],
  en: familiesOnly(
    'Athelas',
    'Charter',
    'Georgia',
    'Iowan Old Style',
    'Palatino',
    'Seravek',
    'Times New Roman',
  ),
}

/**
 * The family is also the name under which registerFont registers the file. A file name is joined
 * both to the download address and to the fonts folder, so after a change here a font already
 * fetched counts as missing.
 */
export const ANDROID_FONT_CATALOG: FontCatalog = {
  zh_cn: [
    {
      family: 'SourceHanSerifSC',
      name: '宋体',
      size: 15.2,
      files: { regular: 'SourceHanSerifSC-Regular.otf' },
    },
    {
      family: 'LXGWWenKaiLite',
      name: '楷体',
      size: 10.5,
      files: { regular: 'LXGWWenKaiLite-Regular.ttf' },
    },
    {
      family: 'ResourceHanRoundedCN',
      name: '圆体',
      size: 10,
      files: { regular: 'ResourceHanRoundedCN-Regular.ttf' },
    },
    { family: 'Yozai', name: '手写体', size: 12.9, files: { regular: 'Yozai-Regular.ttf' } },
  ],
  zh_tw: [
    {
      family: 'SourceHanSerifTC',
      name: '宋體',
      size: 15.2,
      files: { regular: 'SourceHanSerifTC-Regular.otf' },
    },
    { family: 'Iansui', name: '楷書', size: 7.8, files: { regular: 'Iansui-Regular.ttf' } },
    {
      family: 'jfOpenHuninn',
      name: '圓體',
      size: 4.1,
      files: { regular: 'jf-openhuninn-2.1.ttf' },
    },
    { family: 'Yozai', name: '手寫體', size: 12.9, files: { regular: 'Yozai-Regular.ttf' } },
  ],
  en: familiesOnly(
    'sans-serif',
    'sans-serif-light',
    'sans-serif-medium',
    'sans-serif-condensed',
    'serif',
    'monospace',
    'casual',
    'cursive',
  ),
}

/**
 * The English rows name no files and are left out. Yozai stands in both Chinese lists, with the
 * same file; its simplified row comes first, so its name is 手写体 in either language.
 */
const FILE_FONTS = [...ANDROID_FONT_CATALOG.zh_cn, ...ANDROID_FONT_CATALOG.zh_tw]
const NAMED_FONTS = [...IOS_FONT_CATALOG.zh_cn, ...IOS_FONT_CATALOG.zh_tw, ...FILE_FONTS]

/** The font of a family that the app fetches as a file; nothing for one of the system. */
export const getDownloadableFont = (family: string): DownloadableFont | undefined =>
  FILE_FONTS.find((row) => row.family === family)

/** The same in every language; a family without a name of its own is shown as it is. */
export const getFontDisplayName = (family: string): string =>
  NAMED_FONTS.find((row) => row.family === family)?.name ?? family
