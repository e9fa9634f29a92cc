import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { FONT_BASE_URL } from '@/constants/settings'
import { useLanguage } from '@/i18n/i18n'
import type { Language } from '@/i18n/locale'
import { changesLook, usesFontFiles } from '@/platform/fonts'
import {
  ANDROID_FONT_CATALOG,
  type DownloadableFont,
  IOS_FONT_CATALOG,
} from '@/utils/fonts/catalog'
import { isFontReady, lookForFonts, registerFont } from '@/utils/fonts/font-files'
import { fileFontOf, isFontAvailable } from '@/utils/fonts/font-use'
import { fontWorkAtom } from './choose-font'

const CATALOG = usesFontFiles ? ANDROID_FONT_CATALOG : IOS_FONT_CATALOG

/** What the device can offer: files that have an address, and families that it knows. */
const catalogOf = (language: Language): readonly DownloadableFont[] =>
  CATALOG[language].filter((row) =>
    row.files ? FONT_BASE_URL !== '' || isFontReady(row) : changesLook(row.family),
  )

const isUsable = (family: string): boolean | Promise<boolean> => {
  const row = fileFontOf(family)
  return row ? isFontReady(row) : isFontAvailable(family)
}

const warn = (error: unknown) => console.warn('[font]:', error)

const NONE: ReadonlySet<string> = new Set()

/** The fonts to choose from, which of them the device has, and which it has begun to draw with. */
export function useFonts(typed: readonly string[]) {
  const catalog = catalogOf(useLanguage())
  const { family: busy } = useAtomValue(fontWorkAtom)
  const [usable, setUsable] = useState(NONE)
  const [drawn, setDrawn] = useState(NONE)
  const families = [...catalog.map(({ family }) => family), ...typed].join('\n')

  // biome-ignore lint/correctness/useExhaustiveDependencies: what was fetched just now is asked anew
  useEffect(() => {
    let current = true
    const refresh = async () => {
      await lookForFonts()
      const names = families.split('\n')
      const answers = await Promise.all(names.map(isUsable))
      const found = names.filter((_name, index) => answers[index])
      if (current) setUsable(new Set(found))
      for (const family of found) {
        const row = fileFontOf(family)
        if (!current) return
        if (row) await registerFont(row).catch(warn)
        if (current) setDrawn((before) => new Set(before).add(family))
      }
    }
    refresh().catch(warn)
    return () => {
      current = false
    }
  }, [families, busy])

  return { catalog, usable, drawn }
}
