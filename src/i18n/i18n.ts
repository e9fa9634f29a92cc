import i18next, { type TOptions } from 'i18next'
import { initReactI18next, useTranslation } from 'react-i18next'
import en from './en.json'
import { getSystemLocale, type Language } from './locale'
import zhCn from './zh_cn.json'
import zhTw from './zh_tw.json'

export const TranslationResources = {
  en: { translation: en },
  zh_cn: { translation: zhCn },
  zh_tw: { translation: zhTw },
}

type Leaves<T> = {
  [K in keyof T & string]: T[K] extends string ? K : `${K}.${Leaves<T[K]>}`
}[keyof T & string]

/** Every key of the tables; the English one holds them all. */
export type TextKey = Leaves<typeof en>

export type TextValues = TOptions

/** One key, or several of which the first that has a text counts. */
export type Translate = (key: TextKey | readonly TextKey[], values?: TextValues) => string

export const i18n = i18next.createInstance()

i18n.use(initReactI18next).init({
  lng: getSystemLocale(),
  fallbackLng: 'zh_cn',
  resources: TranslationResources,
  // The tables are here already, so the first text needs no wait.
  initAsync: false,
  nsSeparator: false,
  returnEmptyString: true,
  // Native texts are no HTML; text that goes into HTML is escaped there.
  interpolation: { escapeValue: false },
  react: { useSuspense: false },
})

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
