import { useTranslation } from 'react-i18next'
import { i18n } from './i18n'
import type { Language } from './locale'

export type Words = Record<Language, string>

/** Words for places that the tables have no key for; they stand beside the place that shows them. */
export const ownWords = (words: Words): string => words[i18n.language as Language] ?? words.zh_cn

/** The same for components, which then follow a change of language. */
export function useOwnWords(): (words: Words) => string {
  useTranslation(undefined, { i18n })
  return ownWords
}
