import { expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import type { LabelOptions, UserLabel } from '@/types/record'
import { itemChannels, itemLists } from './attached'

const list = (id: string, options: LabelOptions, items: UserLabel['items'] = []): UserLabel => ({
  id,
  owner: 'lin',
  label: '',
  content: id,
  options,
  items,
})

test('community lists name a work by its id at the same catalogue', () => {
  const holding = (id: string, origin: string) =>
    list(`${origin}-${id}`, { type: 'favorite' }, [
      { id: '1', originList: null },
      { id: '2', originList: [null, { id: Number(id), origin }] },
    ])
  const own = list('own', { type: 'ranking' })
  const kept = [holding('101', 'douban'), holding('101', 'tmdb'), holding('102', 'douban')]
  const found = itemLists({ did: '101', origin: 'douban' }, [own], kept)
  expect(found.map(({ id }) => id)).toEqual(['own', 'douban-101'])
})

test("the app's own channels come first, and what is gone is left out", () => {
  const own = new Map([
    ['club', { content: 'Film club', options: { img: 'https://pic.example/club.png' } }],
    ['big', { content: 'Big screen', options: { source: 'cinema' } }],
  ])
  const channels = (channel: string) =>
    itemChannels({ channel, type: COMMON.MOVIE }, own).map(({ label }) => label)
  expect(channels('club,gone,none,qq,big')).toEqual(['腾讯视频', 'Film club', '影院'])
  expect(channels('none')).toEqual([])
})
