import { expect, test } from 'vitest'
import { updateUserItemFeed } from '@/db/notes'
import { databaseWith, ME, rename } from '@/db/test-database'
import { readSettings, saveSettings } from './item-settings'

test('a label is taken off though it has got another id since the form was opened', async () => {
  const label = { id: 'label', label: '', content: '重读' }
  const database = await databaseWith([{ label_info: [label] }])
  await database.write(async (writer) => {
    await writer.insert('user_labels', [{ id: 'label', owner: ME, content: '重读' }])
    const note = { id: 'note', owner: ME, user_item_id: 'item0', label_info: [label] }
    await writer.insert('feeds', [note])
  })
  const opened = await readSettings(database, 'item0')
  await rename(database, 'label', 'next')
  await saveSettings(database, 'item0', { ...opened, labels: [] }, opened)
  await updateUserItemFeed(database, { id: 'note', labelInfo: [] }, [label])
  expect((await database.get('user_items').find('item0')).labelInfo).toEqual([])
  expect((await database.get('feeds').find('note')).labelInfo).toEqual([])
})
