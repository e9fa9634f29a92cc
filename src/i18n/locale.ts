import { preferredLocales } from '@/platform/locale'
import type { Language } from '@/types/language'

/** As pages name them. */
export const LANGUAGE_TAGS = { zh_cn: 'zh-Hans', zh_tw: 'zh-Hant', en: 'en' }

/** The system's language, as far as the app speaks it: every other one reads as simplified Chinese. */
export function getSystemLocale(): Language {
  const tag = (preferredLocales()[0] ?? '').toLowerCase()
  return tag.startsWith('zh') && /tw|hk|hant/.test(tag) ? 'zh_tw' : 'zh_cn'
}

/** The language for the user's choice: 0 to 2 name one, 3 follows the system. */
export function languageOfMode(mode: number | undefined): Language {
  if (mode === 1) return 'zh_tw'
  if (mode === 2) return 'en'
  if (mode === 3) return getSystemLocale()
  return 'zh_cn'
}
