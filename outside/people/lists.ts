import type { LabelOptions, LabelRef } from '@/types/record'
import type { SyncRow } from '@/types/sync'
import type { Kind } from '../works/work.js'
import { works as shelf } from './catalogued.js'
import { Dice } from './dice.js'
import { TOPICS } from './notes.js'
import type { Person } from './persons.js'
import { photo, SCENE_NAMES } from './pictures.js'
import { publicRank, publishers } from './platform.js'
import { DAY } from './times.js'

/** What people keep, by the works' numbers. */
export type Works = ReadonlyMap<number, SyncRow>

const isOneOf = (id: number, kinds: readonly Kind[]): boolean =>
  kinds.some((kind) => kind === shelf.get(id)?.kind)

const LISTS: { name: string; kinds: Kind[] }[] = [
  { name: '睡前十页', kinds: ['book'] },
  { name: '想送给朋友的书', kinds: ['book'] },
  { name: '每年重看一次', kinds: ['film'] },
  { name: '一个人的周末', kinds: ['film', 'series'] },
  { name: '一口气看完', kinds: ['series'] },
  { name: '通勤路上', kinds: ['podcast', 'album', 'audiobook'] },
  { name: '夏天的声音', kinds: ['album'] },
  { name: '坐在现场', kinds: ['stage', 'concert'] },
  { name: '通关纪念', kinds: ['game'] },
  { name: '我的十佳', kinds: ['book', 'film', 'series', 'album', 'game'] },
]

const row = (
  id: string,
  content: string,
  options: LabelOptions,
  time: number,
  items: object[] = [],
): SyncRow => ({
  id,
  content,
  options: JSON.stringify(options),
  items: JSON.stringify(items),
  created_at: Math.floor(time),
  updated_at: Math.floor(time),
})

/** Some lists out of what a person has finished. */
export function listsOf(
  person: Person,
  works: Works,
  most: number,
  now: number,
  newId: () => string,
): SyncRow[] {
  const dice = new Dice(`lists of ${person.name}`)
  return dice
    .some(LISTS, LISTS.length)
    .flatMap(({ name, kinds }, place) => {
      const done = [...works].filter(([id, { etime }]) => etime && isOneOf(id, kinds))
      const loved = done.map(([, work]) => work).filter(({ thumb = 0 }) => Number(thumb) >= 40)
      if (loved.length < 4) return []
      const items = dice.some(loved, 4 + dice.below(8))
      const img = photo(SCENE_NAMES[place % SCENE_NAMES.length] ?? 'lake', dice.below(360))
      const time = now - dice.below(person.years * 200) * DAY
      return row(
        newId(),
        name,
        { type: 'ranking', img },
        time,
        items.map(({ id }) => ({ id })),
      )
    })
    .slice(0, most)
}

/** What somebody tags their notes with; the server knows these by a name of their own. */
export const topicsOf = (topics: Iterable<string>, now: number, newId: () => string): SyncRow[] =>
  [...new Set(topics)].map((topic) => ({
    ...row(newId(), topic, { type: 'item' }, now - 400 * DAY),
    label: TOPICS[topic] ?? '',
  }))

/** By their groups, with the works that carry them. */
const LABELS = {
  心情: {
    催泪: [104, 107, 124, 201, 202, 208, 306, 316],
    治愈: [119, 131, 203, 204, 210, 219, 230, 313, 317, 320, 803, 813, 821],
    烧脑: [101, 102, 132, 206, 207, 303, 312, 319, 817],
  },
  场合: {
    下雨天: [111, 134, 136, 213, 217, 231, 423, 425, 430],
    火车上: [110, 112, 115, 120, 122, 401, 403, 409, 426],
    和外婆一起: [113, 202, 307, 601, 603, 614, 821],
  },
}
/** In the order in which they were collected. */
const COLLECTED = ['chinese-novels', 'films-again', 'night-podcasts', 'live-shows', 'hundred-hours']
const HALLS = ['江边大剧院', '南门小剧场', '银杏影城', '河湾艺术中心']

/** What only the person has whom others sign in as: labels, collected rankings, tickets, channels. */
export function furnish(
  works: Works,
  now: number,
  newId: () => string,
): { user_labels: SyncRow[]; tickets: SyncRow[] } {
  const dice = new Dice('furniture')
  const refs = new Map<number, LabelRef[]>()
  const labels = Object.entries(LABELS).flatMap(([name, contents], place) => {
    const groupId = newId()
    const group = row(groupId, name, { labelGroup: true, groupOrder: 9 - place }, now - 500 * DAY)
    const members = Object.entries(contents).map(([content, numbers], i) => {
      const id = newId()
      for (const number of numbers) {
        refs.set(number, [...(refs.get(number) ?? []), { id, label: '', content }])
      }
      return row(
        id,
        content,
        { type: 'item', groupId, labelPriority: 9 - i },
        now - (490 - i) * DAY,
      )
    })
    return [group, ...members]
  })
  const tickets: SyncRow[] = []
  for (const [number, work] of works) {
    work.label_info = JSON.stringify(refs.get(number) ?? [])
    const kind = shelf.get(number)?.kind
    if (kind === 'book') work.channel = dice.some(['paper', 'e-book', 'wx', 'kindle'], 1)[0] ?? ''
    if (kind === 'series') work.channel = dice.some(['bilibili', 'qq', 'iqiyi'], 1)[0] ?? ''
    const wentOut = kind === 'stage' || kind === 'concert' || (kind === 'film' && dice.roll() < 0.3)
    if (!work.etime || !wentOut) continue
    if (kind === 'film') work.channel = 'cinema'
    tickets.push({
      id: newId(),
      user_item_id: work.id,
      type: Number(work.type),
      info: JSON.stringify({ row: String(1 + dice.below(18)), seat: String(1 + dice.below(30)) }),
      detail: JSON.stringify({ scanImage: '' }),
      ticket_time: JSON.stringify({
        date: new Date(Number(work.etime)).toISOString(),
        cinema: HALLS[dice.below(HALLS.length)],
        hall: `${1 + dice.below(9)}号厅`,
        price: String(kind === 'film' ? 35 + 5 * dice.below(8) : 180 + 100 * dice.below(6)),
        bgColor: '#FF3B30',
        bgType: 'cover',
        movieType: '',
        movieLanguage: '',
      }),
      created_at: Number(work.etime),
      updated_at: Number(work.etime),
    })
  }
  const posts = publishers.flatMap(({ posts }) => posts)
  const collected = posts
    .flatMap((post) => (post.kind === 'ranking' && COLLECTED.includes(post.id) ? [post] : []))
    .map((post) => {
      const { id, title, desc, image, list } = publicRank(post)
      const options: LabelOptions = { type: 'favorite', image, desc }
      return { ...row(newId(), title, options, now - post.days * 0.7 * DAY, list), label: id }
    })
  return { user_labels: [...labels, ...collected], tickets }
}
