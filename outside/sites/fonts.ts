import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { ANDROID_FONT_CATALOG } from '@/utils/fonts/catalog'
import type { Site } from '../site.js'

const { resolve } = createRequire(import.meta.url)

/** Two fonts that may be passed on play all that the app offers. */
const FONTS = [
  '@expo-google-fonts/zcool-xiaowei/400Regular/ZCOOLXiaoWei_400Regular.ttf',
  '@expo-google-fonts/zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular.ttf',
]

const NAMES = [...ANDROID_FONT_CATALOG.zh_cn, ...ANDROID_FONT_CATALOG.zh_tw].map(
  ({ files }) => files?.regular,
)

/** The folder of the font files that the app offers. */
export const fonts: Site = {
  name: 'fonts',
  bases: [process.env.EXPO_PUBLIC_FONT_BASE_URL ?? ''],
  answer({ path }) {
    const index = NAMES.indexOf(path.split('/').at(-1))
    if (index < 0) return undefined
    const body = readFileSync(resolve(FONTS[index % FONTS.length] ?? ''))
    return { type: 'font/ttf', body, headers: { 'Content-Length': String(body.length) } }
  },
}
