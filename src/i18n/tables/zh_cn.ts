/*
 * Joins the simplified Chinese texts, which i18n.ts bundles from the start; own texts win.
 */
import own from '../own/zh_cn.json'
import given from '../zh_cn.json'

export const table = { ...given, ...own }
