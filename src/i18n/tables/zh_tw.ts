/*
 * Joins the traditional Chinese texts, which load on demand; own texts win.
 */
import own from '../own/zh_tw.json'
import given from '../zh_tw.json'

export const table = { ...given, ...own }
