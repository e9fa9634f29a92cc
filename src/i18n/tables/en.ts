/*
 * Joins two sets of English texts; for a key in both, the own text wins.
 */
import given from '../en.json'
import own from '../own/en.json'

export const table = { ...given, ...own }
