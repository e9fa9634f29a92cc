/*
 * Plays the suggestions for films and series, with the keyword taken from the path. Works tied to
 * a single site are left out, at most eight titles are listed, and a person is put before them
 * when the keyword is someone's name.
 */
import { IMDB_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, type Site } from '../site.js'

export const imdb: Site = {
  name: 'imdb',
  bases: [IMDB_BASE],
  answer({ path }) {
    const [, keyword] = /^\/suggestion\/x\/(.+)\.json$/.exec(path) ?? []
    if (!keyword) return undefined
    const works = find(keyword, (work) => ofKind('film', 'series')(work) && !work.only)
    const titles = works.slice(0, 8).map((work) => ({
      i: {
        height: 900,
        width: 600,
        imageUrl: `https://m.media-amazon.com/images/M/${coverName(work)}._V1_.jpg`,
      },
      id: `tt0${idAt(110_000, work)}`,
      l: work.english ?? work.original ?? work.title,
      q: work.kind === 'series' ? 'TV series' : 'feature',
      s: (work.cast ?? []).slice(0, 2).join(', '),
      y: Number(work.date.slice(0, 4)),
    }))
    // The whole name has to match, so part of it brings titles alone. The search covers the works
    // beyond the eighth too.
    const isPerson = works.some(({ by, cast = [] }) => [...by, ...cast].includes(keyword))
    const person = { id: 'nm0000151', l: keyword, s: `Actor, ${titles[0]?.l}` }
    return json({ d: isPerson ? [person, ...titles] : titles, q: keyword, v: 1 })
  },
}
