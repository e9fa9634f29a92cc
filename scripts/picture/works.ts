import type { ItemType } from '../../src/types/item.js'
import type { MotifName } from './covers.js'

/** The ground, two for the motif and the letters'. */
export type Colors = readonly [string, string, string, string]

export interface Work {
  type: ItemType
  /** Broken where the cover breaks it. */
  title: string
  by: string
  motif: MotifName
  colors: Colors
  /** When it was begun and finished: days of June, from 0 down those of May. */
  days: readonly [begun: number, finished?: number]
  stars?: number
}

const work = (
  type: ItemType,
  title: string,
  by: string,
  motif: MotifName,
  colors: Colors,
  days: Work['days'],
  stars?: number,
): Work => ({ type, title, by, motif, colors, days, stars })

/** None of them exists. The picture shows the page of the first one. */
// biome-ignore format: it is a table
export const works: readonly Work[] = [
  work(1, 'A House|for Moths', 'Lila Farrow', 'leaves', ['#23352b', '#a9c6a0', '#e7b866', '#f1ecd9'], [15]),
  work(1, 'Nine Winters|in Varn', 'Tomas Eld', 'moon', ['#14213d', '#f6e7b4', '#2f4a7d', '#f6e7b4'], [24]),
  work(1, 'Letters|to Oriel', 'Ruth Amsel', 'arches', ['#f4d9d0', '#c0596b', '#5b2a4a', '#4a2140'], [27]),
  work(1, 'Paper|Rivers', 'A. M. Verdi', 'waves', ['#0f4c5c', '#f2c14e', '#7fc8c2', '#fdf3d8'], [19, 26], 4.5),
  work(1, 'The Salt|Orchard', 'Ines Halloran', 'sun', ['#f3e3c7', '#e4572e', '#2e5e73', '#1d3640'], [8, 14], 5),
  work(1, 'Small|Weather', 'June Okabe', 'rain', ['#dfe9ea', '#6f9ba5', '#d2573f', '#27414a'], [1, 5], 4),
  work(1, 'The Tin|Meridian', 'Oskar Brandt', 'rings', ['#c8452f', '#f6d9a8', '#7a1f1a', '#fff1d9'], [-12, -3], 4.5),
  work(1, 'Notes|on Quiet', 'Per Lindqvist', 'hills', ['#e8eddc', '#f0b95a', '#4f7a5b', '#2b4433'], [-20, -10], 5),
  work(1, 'Ferry|Hours', 'Noor Castell', 'blocks', ['#f5efe2', '#2c6e8f', '#f08a4b', '#20313b'], [-28, -18], 4),
  work(2, 'Low Tide,|High Noon', 'Mara Quill', 'sun', ['#f7b267', '#fff0c9', '#a23b2a', '#5b1f1a'], [6, 6], 4.5),
  work(2, 'Minus|Forty', 'Jonas Reve', 'hills', ['#cfe0ee', '#ffffff', '#35628c', '#173a5a'], [13, 13], 4),
  work(2, 'Lantern|Season', 'Hana Mori', 'windows', ['#2b1e4a', '#ffc861', '#47347a', '#ffe7b5'], [2, 16], 5),
  work(2, 'The Beekeeper|of Orrin', 'Elsa Dunne', 'rings', ['#f2b632', '#3a2a12', '#fbe3a2', '#3a2a12'], [20, 20], 4.5),
  work(2, 'Glass|Mountain', 'Idris Vale', 'blocks', ['#1c2b33', '#68c3b7', '#ef6f5e', '#e8f4f1'], [10, 10], 3.5),
  work(2, 'Night|Gardeners', 'Sol Petersen', 'leaves', ['#101c2c', '#4fa38b', '#e8d06f', '#dff0e6'], [28, 28], 4),
  work(2, 'Two Lines|South', 'Kit Arroyo', 'waves', ['#f1ebe0', '#d9482f', '#2f3e4e', '#2f3e4e'], [-6, -6], 4),
  work(3, 'Slow Machines', 'Radio Halden', 'sun', ['#22313f', '#f39c6b', '#4f7791', '#fbe9dc'], [3, 17], 4.5),
  work(3, 'Tidewater', 'The Pale Sisters', 'waves', ['#dceef2', '#3b8ea5', '#f49d6e', '#17414f'], [9, 9], 4),
  work(3, 'Owls at Six', 'North Room', 'moon', ['#3b2352', '#f4c95d', '#5d3b7d', '#fbe9c0'], [22, 22], 4.5),
  work(4, 'The Paper|Parade', 'Lantern House', 'arches', ['#173f3a', '#f2a65a', '#e8e2c8', '#f7eedb'], [25, 25], 5),
  work(5, 'Mossfield', 'Little Anchor', 'hills', ['#ffe3b3', '#f2784b', '#3e7c59', '#254a36'], [4, 11], 4.5),
]
