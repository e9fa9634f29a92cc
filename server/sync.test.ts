import { cpSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import type { PushRequest, SyncAnswer } from '@/types/sync'
import { type Send, startSyncServer, TestDevice, testFolder } from './test-devices.js'

const idOf = (letter: string): string => letter.repeat(24)

/** New works of the signed-in user, named by letters. */
const addWorks = (device: TestDevice, letters: string): Promise<void> =>
  device.database.write((writer) =>
    writer.insert(
      'user_items',
      [...letters].map((letter) => ({
        id: idOf(letter),
        owner: device.account.uid,
        title: letter,
      })),
    ),
  )

const titles = async (device: TestDevice): Promise<string> =>
  (await device.rows('user_items')).map(({ title }) => title).join('')

const done = { success: true, hasChanges: true }
const idle = { success: true, hasChanges: false }

test('a sync brings both sides into step and says whether it found anything', async () => {
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const one = await new TestDevice(send, account).start()
  const two = await new TestDevice(send, account).start()
  await addWorks(one, 'ab')
  expect(await one.sync()).toEqual(done)
  expect(await one.sync()).toEqual(idle)
  expect(await two.sync()).toEqual(done)
  expect(await two.rows('user_items')).toEqual(await one.rows('user_items'))
  await two.database.write((writer) => writer.markDeleted('user_items', [idOf('a')]))
  expect([await two.sync(), await one.sync(), await titles(one)]).toEqual([done, done, 'b'])
})

test('one run at a time; a failure shows, and the next run mends it', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { send, enter } = await startSyncServer()
  let online = false
  const device = await new TestDevice(send, await enter('lin@example.com'), async (request) => {
    if (online) return request()
    throw new Error('offline')
  }).start()
  const { setToastHost, store, userConfigAtom } = device.modules
  const showMsg = vi.fn()
  setToastHost({ showMsg, showLoading: async () => {}, updateLoading: () => {} })
  const status = () => store.get(userConfigAtom).syncStatus

  const run = device.sync()
  expect(await device.sync()).toEqual({ success: false, reason: 'sync_in_progress' })
  expect(status()).toBe(1)
  expect(await run).toEqual({ success: false, error: new Error('offline') })
  expect([status(), showMsg.mock.calls.length]).toEqual([-1, 1])
  const stopped = device.sync()
  await device.modules.stopSync()
  expect([await stopped, status()]).toEqual([{ success: false, error: expect.any(Error) }, 0])
  online = true
  expect([await device.sync(), status()]).toEqual([idle, 0])
  expect(showMsg).toHaveBeenCalledTimes(1)
})

test('local changes start a sync, also those made during one, and its own writes do not', async () => {
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const other = await new TestDevice(send, account).start()
  await addWorks(other, 'a')
  await other.sync()

  const busy: { work?: () => Promise<void> } = {}
  const device = await new TestDevice(send, account, async (request) => {
    const answer = await request()
    const { work } = busy
    busy.work = undefined
    await work?.()
    return answer
  }).start()
  const runs: unknown[] = []
  const start = () => void device.sync().then((result) => runs.push(result))
  const stop = device.modules.onUnsentRows(device.database, account.uid, start)
  const settle = () => new Promise((resolve) => setTimeout(resolve, 150))

  start()
  await settle()
  expect(runs).toEqual([done])
  busy.work = () => addWorks(device, 'b')
  await addWorks(device, 'c')
  await settle()
  await other.sync()
  expect([await titles(other), await device.hasUnsentRows()]).toEqual(['abc', false])
  expect(runs.length).toBeLessThanOrEqual(3)
  stop()
})

test('a full sync removes what the server lacks, but nothing unsent and nothing before its end', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  let online = true
  const device = await new TestDevice(send, account, async (request) => {
    if (!online) throw new Error('offline')
    return request()
  }).start()
  await addWorks(device, 'ab')
  await device.sync()
  // A row that an older fault left behind, and one of another user.
  await device.database.write(async (writer) => {
    await writer.insert('user_items', [
      { id: idOf('x'), owner: account.uid, title: 'x' },
      { id: idOf('y'), owner: 'someone else', title: 'y' },
    ])
    await writer.run("UPDATE user_items SET _status = 'synced' WHERE id IN (?, ?)", [
      idOf('x'),
      idOf('y'),
    ])
  })
  await addWorks(device, 'c')
  online = false
  expect(await device.sync(true)).toMatchObject({ success: false })
  expect(await titles(device)).toBe('abcx')
  online = true
  expect(await device.sync(true)).toEqual(done)
  expect(await titles(device)).toBe('abc')
  expect(await device.database.raw('SELECT 1 FROM user_items')).toHaveLength(4)
})

test('a server that was set back to a backup gets everything again', async () => {
  const first = await startSyncServer()
  let send: Send = first.send
  const account = await first.enter('lin@example.com')
  const device = await new TestDevice((...request) => send(...request), account).start()
  await addWorks(device, 'a')
  await device.sync()
  await first.close()
  const backup = testFolder()
  cpSync(first.folder, backup, { recursive: true })

  const second = await startSyncServer(first.folder)
  send = second.send
  await addWorks(device, 'b')
  await device.sync()
  await second.close()

  send = (await startSyncServer(backup)).send
  expect(await device.sync()).toEqual(done)
  const other = await new TestDevice((...request) => send(...request), account).start()
  await other.sync()
  expect([await titles(device), await titles(other)]).toEqual(['ab', 'ab'])
})

test('an id that another user has is replaced together with its mentions', async () => {
  const { send, enter } = await startSyncServer()
  const [lin, chen] = [await enter('lin@example.com'), await enter('chen@example.com')]
  const one = await new TestDevice(send, lin).start()
  await addWorks(one, 'a')
  await one.sync()
  const two = await new TestDevice(send, chen).start()
  await addWorks(two, 'ab')
  await two.database.write(async (writer) => {
    await writer.insert('feeds', [{ id: idOf('f'), owner: chen.uid, user_item_id: idOf('a') }])
    await writer.insert('user_labels', [
      { id: idOf('e'), owner: chen.uid, items: [{ id: idOf('a') }, { id: idOf('b') }] },
    ])
  })
  expect(await two.sync()).toEqual(done)
  const [renamed] = (await two.rows('user_items')).filter(({ title }) => title === 'a')
  expect(renamed.id).not.toBe(idOf('a'))
  expect((await two.rows('feeds'))[0].user_item_id).toBe(renamed.id)
  expect((await two.rows('user_labels'))[0].items).toBe(
    JSON.stringify([{ id: renamed.id }, { id: idOf('b') }]),
  )
  await one.sync()
  expect(await titles(one)).toBe('a')
})

test('a long record travels in pieces and goes on where it broke off', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const bodies: string[] = []
  const listen: Send = (path, body, token) => {
    bodies.push(JSON.stringify(body))
    return send(path, body, token)
  }
  const one = await new TestDevice(listen, account).start()
  const works = Array.from({ length: 3000 }, (_, n) => ({
    id: n.toString(16).padStart(24, '0'),
    owner: account.uid,
    desc: '小城里的一桩旧案'.repeat(60),
  }))
  await one.database.write((writer) => writer.insert('user_items', works))
  await one.sync()
  expect(Math.max(...bodies.map((body) => Buffer.byteLength(body)))).toBeLessThan(1_000_000)

  let parts = 0
  const two = await new TestDevice(listen, account, async (request) => {
    parts += 1
    if (parts === 4) throw new Error('offline')
    return request()
  }).start()
  expect(await two.sync()).toMatchObject({ success: false })
  const arrived = await two.rows('user_items')
  expect(arrived.length).toBeGreaterThan(500)
  bodies.length = 0
  expect(await two.sync()).toEqual(done)
  expect(JSON.parse(bodies[0]).since).toBeGreaterThan(0)
  expect(await two.rows('user_items')).toEqual(await one.rows('user_items'))
})

test('the server takes valid rows of the signed-in user only', async () => {
  const { send, enter } = await startSyncServer()
  const { uid, token } = await enter('lin@example.com')
  const push = (change: Partial<Record<keyof PushRequest, unknown>>) =>
    send(
      'push',
      { owner: uid, id: 'p', since: 0, created: {}, updated: {}, deleted: {}, ...change },
      token,
    )
  const id = idOf('a')
  const refused: Partial<Record<keyof PushRequest, unknown>>[] = [
    { owner: 'someone else' },
    { since: -1 },
    { created: { users: [{ id }] } },
    { created: { user_items: [{ id: '' }] } },
    { created: { user_items: [{ id: "a' OR 1=1" }] } },
    { created: { user_items: [{ id, title: 5 }] } },
    { created: { user_items: [{ id, stime: '5' }] } },
    { created: { user_items: [{ id, author: 'no JSON' }] } },
    { created: { user_items: [{ id }, null] } },
    { updated: [], created: undefined },
    { deleted: { feeds: [{ id }] } },
  ]
  for (const change of refused) {
    await expect(push(change), JSON.stringify(change)).rejects.toThrow(/"code":40/)
  }
  const note = { id, content: 'a', likes_count: 99, owner: 'someone else', from_the_future: 1 }
  expect(await push({ created: { feeds: [note] } })).toMatchObject({ code: 200 })
  const { data } = await send<{ data: SyncAnswer }>('sync', { owner: uid, since: 0 }, token)
  expect(data.rows).toEqual({ feeds: [{ id, content: 'a' }] })
})

test('a push that its device has given up is not applied when it still arrives', async () => {
  const { send, enter } = await startSyncServer()
  const { uid: owner, token } = await enter('lin@example.com')
  const push = (id: string) =>
    send('push', { owner, id, since: 0, created: {}, updated: {}, deleted: {} }, token)
  const sync = (name: string) => send('sync', { owner, since: 0, push: name }, token)
  expect(await sync('late')).toMatchObject({ data: { pushed: false } })
  expect(await push('late')).toEqual({ code: 409 })
  const answer = await push('in time')
  expect(answer).toMatchObject({ code: 200 })
  expect(await push('in time')).toEqual(answer)
  expect(await sync('in time')).toMatchObject({ data: { pushed: true } })
})
