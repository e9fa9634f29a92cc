import { expect, test } from 'vitest'
import { countChannelUses, readChannelWorks } from '@/db/channel-uses'
import { databaseWith, ME } from '@/db/test-database'
import type { LabelOptions } from '@/types/record'
import { getChannelInfo } from '@/utils/channels'
import { type ChannelDraft, storeChannel } from './channel-changes'

const rows: [name: string, options: LabelOptions][] = [
  ['科幻', { type: 'item' }],
  ['Best', { type: 'ranking' }],
  ['Cinema', { type: 'channel', source: 'cinema', relativeTypes: [2], priority: 7 }],
  ['Shop', { type: 'channel', img: 'https://a.example/shop.jpg', relativeTypes: [1] }],
  ['Later', { type: 'channel', source: 'not known yet', relativeTypes: [1], priority: 2 }],
]

async function start() {
  const database = await databaseWith()
  const stored = rows.map(([content, options], i) => ({ id: `l${i}`, owner: ME, content, options }))
  await database.write((writer) => writer.insert('user_labels', stored))
  const read = async () => {
    const all = await database.get('user_labels').query().fetch()
    return all.map((row) => row.toPureData())
  }
  const channels = (await read()).filter(({ options }) => options.type === 'channel')
  return { database, read, channels }
}

const qq = getChannelInfo('qq')
const builtIn = qq ? { builtIn: qq } : undefined
const draft = (change: Partial<ChannelDraft> = {}): ChannelDraft => ({
  name: 'New',
  types: [1, 2],
  picture: builtIn,
  ...change,
})

test.each<[what: string, change: Partial<ChannelDraft>, text: string]>([
  ['no type', { types: [], name: '' }, 'channel_validate_relative_type'],
  ['no name', { name: '' }, 'label_input_check'],
  ['the name "#"', { name: '#' }, 'label_input_check'],
  ['41 characters', { name: 'x'.repeat(41) }, 'label_input_check'],
  ['40 characters', { name: 'x'.repeat(40) }, 'add_success'],
  ["another channel's name", { name: 'Shop' }, 'label_error_duplicate'],
  ["a label's name", { name: '科幻' }, 'label_error_duplicate'],
  ["a list's name", { name: 'Best' }, 'add_success'],
  ['a name as it was typed', { name: ' Shop' }, 'add_success'],
  ['no picture', { picture: undefined }, 'channel_error_image'],
])('a new channel with %s', async (_what, change, text) => {
  const { database, read, channels } = await start()
  const stored = text === 'add_success'
  const asked = draft(change)
  expect(await storeChannel(database, ME, asked, channels)).toEqual({ stored, text })
  const added = (await read()).slice(rows.length)
  expect(added.map(({ content, options }) => [content, options])).toEqual(
    stored
      ? [[asked.name, { type: 'channel', source: 'qq', relativeTypes: [1, 2], priority: 4 }]]
      : [],
  )
})

test('an edit keeps the place, and the picture unless another was chosen', async () => {
  const { database, read, channels } = await start()
  for (const channel of channels) {
    const picture = channel.content === 'Shop' ? builtIn : undefined
    const answer = await storeChannel(database, ME, draft({ picture }), channels, channel)
    expect(answer).toEqual({ stored: true, text: 'record_update_success' })
  }
  const edited = { type: 'channel', relativeTypes: [1, 2] }
  expect((await read()).slice(2).map(({ content, options }) => [content, options])).toEqual([
    ['New', { ...edited, source: 'cinema', priority: 7 }],
    ['New', { ...edited, source: 'qq' }],
    ['New', { ...edited, source: 'not known yet', priority: 2 }],
  ])
})

test('an edit keeps what has changed elsewhere since its dialog opened', async () => {
  const { database, read, channels } = await start()
  const [cinema] = channels
  const elsewhere = { content: 'Film', options: { ...cinema.options, relativeTypes: [2, 3] } }
  await database.write((writer) => writer.update('user_labels', cinema.id, elsewhere))
  const unchanged = { name: 'Cinema', types: [2] }
  await storeChannel(database, ME, { ...unchanged, picture: builtIn }, channels, cinema)
  const { content, options } = (await read())[2]
  expect([content, options]).toEqual(['Film', { ...elsewhere.options, source: 'qq' }])
})

test('a channel that is gone cannot be edited', async () => {
  const { database, channels } = await start()
  const gone = { ...channels[0], id: 'gone' }
  expect(await storeChannel(database, ME, draft(), channels, gone)).toEqual({
    stored: false,
    text: 'record_update_failed',
  })
})

test('works are counted and listed by whole ids', async () => {
  const database = await databaseWith([
    { channel: 'c1,qq', updated_at: 1 },
    { channel: 'c10', updated_at: 2 },
    { channel: 'qq,c1', updated_at: 3 },
    { channel: 'c1', owner: 'other' },
    { channel: '' },
  ])
  expect(Object.fromEntries(await countChannelUses(database, ME))).toEqual({ c1: 2, c10: 1, qq: 2 })
  const works = await readChannelWorks(database, ME, 'c1')
  expect(works.map(({ id }) => id)).toEqual(['item2', 'item0'])
})
