import type { Database } from '@/db/database'
import { setUserLabelsByItemId } from '@/db/labels'
import { containsValue } from '@/db/sql-builder'
import type { SelectedChannel } from '@/state/hand-over'
import type { LabelRef } from '@/types/record'
import { getChannelInfo, parseChannels, serializeChannels } from '@/utils/channels'
import { refOf } from '@/utils/label-kinds'
import type { Selection } from './add-work'

export interface StoredSettings extends Selection {
  thumb: number
  channels: SelectedChannel[]
}

/** What the form changes of a record that there is. */
export async function readSettings(database: Database, id: string): Promise<StoredSettings> {
  const item = await database.get('user_items').find(id)
  const values = parseChannels(item.channel)
  const builtIn = values.flatMap((value) => getChannelInfo(value, item.type) ?? [])
  const ownIds = values.filter((value) => !getChannelInfo(value, item.type))
  const rows = await database.get('user_labels').findAll(ownIds)
  const own = ownIds.flatMap((value) => {
    const row = rows.get(value)
    return row ? [{ value, label: row.content }] : []
  })
  const lists = await database
    .get('user_labels')
    .query((query) => query.where('owner', '=', item.owner).where(containsValue('items', id)))
    .fetch()
  return {
    thumb: item.thumb,
    labels: [...item.labelInfo],
    channels: [...builtIn.map(({ value, label }) => ({ value, label })), ...own],
    ranks: lists.map((list) => refOf(list)),
  }
}

const without = (refs: readonly LabelRef[], others: readonly LabelRef[]): LabelRef[] =>
  refs.filter(({ id }) => !others.some((other) => other.id === id))

/** Writes them; the lists are compared with those that held the record before. */
export async function saveSettings(
  database: Database,
  id: string,
  { thumb, labels, channels, ranks }: StoredSettings,
  listsBefore: readonly LabelRef[],
): Promise<void> {
  const channel = serializeChannels(channels.map(({ value }) => value))
  const change = { add: without(ranks, listsBefore), delete: without(listsBefore, ranks) }
  await database.write(async () => {
    const item = await database.get('user_items').find(id)
    const written = await item.updateEditInfo({ thumb, channel, labelInfo: labels })
    if (!written) throw new Error('the record was not written')
    if (change.add.length + change.delete.length > 0) {
      await setUserLabelsByItemId(database, change, id)
    }
  })
}
