import { expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import type { LabelOptions, UserLabel } from '@/types/record'
import type { WorkIdentity } from '@/utils/same-work'
import { itemChannels, itemLists } from './attached'

const DOUBAN = [null, { id: 101, origin: 'douban' }]

const list = (id: string, options: LabelOptions, items: UserLabel['items'] = []): UserLabel => ({
  id,
  owner: 'lin',
  label: '',
  content: id,
  options,
  items,
})

test.each<[string, { [member: string]: unknown }, WorkIdentity, boolean]>([
  ['the same number', { originList: DOUBAN }, { did: '101', origin: 'douban' }, true],
  ['another catalogue', { originList: DOUBAN }, { did: '101', origin: 'tmdb' }, false],
  [
    'the series of a film’s number',
    { originList: DOUBAN, mediaType: 'tv' },
    { did: '101', origin: 'douban', tickets: { mediaType: 'movie' } },
    false,
  ],
  [
    'a work typed in by hand',
    { originList: [{ id: '9', origin: 'local' }] },
    { did: '9', origin: 'local' },
    true,
  ],
  ['no catalogue at all', { originList: null }, { did: '', origin: '' }, false],
  ['damaged entries', { originList: [null, {}, 'x'] }, { did: '', origin: '' }, false],
])('a community list holds a work: %s', (_, entry, item, expected) => {
  const own = list('own', { type: 'ranking' })
  const rank = list('rank', { type: 'favorite' }, [{ id: '1' }, { id: '2', ...entry }])
  const found = itemLists(item, [own], [rank]).map(({ id }) => id)
  expect(found).toEqual(expected ? ['own', 'rank'] : ['own'])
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
