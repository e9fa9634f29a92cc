/**
 * Names a concrete language; the system choice of `languageMode` has no member here.
 */
export type Language = 'zh_cn' | 'zh_tw' | 'en'
