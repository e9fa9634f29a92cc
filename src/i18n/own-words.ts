import type { Language } from '@/types/language'
import { i18n, useLanguage } from './i18n'

export type Words = Record<Language, string>

type Say = (words: Words) => string

const speakers: Record<Language, Say> = {
  en: (words) => words.en,
  zh_cn: (words) => words.zh_cn,
  zh_tw: (words) => words.zh_tw,
}

/** Words for places that the tables have no key for; they stand beside the place that shows them. */
export const ownWords: Say = (words) => speakers[i18n.language as Language](words)

/** The same for components. Each language has its own function, so that they follow its change. */
export const useOwnWords = (): Say => speakers[useLanguage()]
