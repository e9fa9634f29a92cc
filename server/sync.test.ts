import { expect, test } from 'vitest'
import { startSyncServer, TestDevice } from './test-devices.js'

const item = (id: string, title: string) => ({ id: id.repeat(24), title })

test('what one device records, the other gets', async () => {
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const one = await new TestDevice(send, account).start()
  const two = await new TestDevice(send, account).start()
  await one.database.write((writer) =>
    writer.insert('user_items', [{ ...item('a', '活着'), owner: account.uid, author: ['余华'] }]),
  )
  expect(await one.sync()).toEqual({ success: true, hasChanges: true })
  expect(await two.sync()).toEqual({ success: true, hasChanges: true })
  expect(await two.rows('user_items')).toEqual(await one.rows('user_items'))
  expect(await two.rows('user_items')).toHaveLength(1)
})
