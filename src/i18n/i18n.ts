import i18next, { type BackendModule, type TOptions } from 'i18next'
import { initReactI18next, useTranslation } from 'react-i18next'
import type { Language } from '@/types/language'
import type { table as en } from './tables/en'
import { table as zhCn } from './tables/zh_cn'

/** The tables that load once somebody reads them; until then the simplified Chinese one stands in. */
const LATER_TABLES: Record<string, () => Promise<{ table: object }>> = {
  en: () => import('./tables/en'),
  zh_tw: () => import('./tables/zh_tw'),
}

const laterTables: BackendModule = {
  type: 'backend',
  init() {},
  read(language, _namespace, done) {
    const loading = LATER_TABLES[language]?.() ?? Promise.resolve({ table: {} })
    loading.then(
      ({ table }) => done(null, table),
      // "true" asks for further tries.
      (error: Error) => done(error, true),
    )
  },
}

type Leaves<T> = {
  [K in keyof T & string]: T[K] extends string ? K : `${K}.${Leaves<T[K]>}`
}[keyof T & string]

/** Every key of the tables; the English ones hold them all. */
export type TextKey = Leaves<typeof en>

export type TextValues = TOptions

/** One key, or several of which the first that has a text counts. */
export type Translate = (key: TextKey | readonly TextKey[], values?: TextValues) => string

export const i18n = i18next.createInstance()

i18n
  .use(initReactI18next)
  .use(laterTables)
  .init({
    lng: 'zh_cn',
    fallbackLng: 'zh_cn',
    resources: { zh_cn: { translation: zhCn } },
    partialBundledLanguages: true,
    load: 'currentOnly',
    // This table is here already, so the first text needs no wait.
    initAsync: false,
    nsSeparator: false,
    returnEmptyString: true,
    // Native texts are no HTML; text that goes into HTML is escaped there.
    interpolation: { escapeValue: false },
    react: { useSuspense: false },
  })

/** Loads the other languages ahead, so that a change shows at once, also without a network. */
export const preloadTexts = (): Promise<void> => i18n.loadLanguages(Object.keys(LATER_TABLES))

/** For code that is no component: the text in the language of this moment. */
export const t: Translate = (key, values) => i18n.t(key as string | string[], values)

/** For components, which then follow a change of language. */
export function useText(): Translate {
  const { t: translate } = useTranslation(undefined, { i18n })
  return translate as unknown as Translate
}

/** The language of this moment, for components. */
export function useLanguage(): Language {
  const { i18n: instance } = useTranslation(undefined, { i18n })
  return instance.language as Language
}

/** A key that code builds from parts, for instance of a type key; it must exist for every part. */
export const builtKey = (key: string): TextKey => key as TextKey
