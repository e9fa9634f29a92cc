import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { build, Database } from './database.js'
import { type Person, push, startCommunity } from './test-community.js'
import { startTestServer } from './test-server.js'

const NAME = 'cover/写的-1234567890_ab12c.png'

/** The first has uploaded a cover. */
async function startWithCover() {
  const server = await startCommunity('lin', 'wu', 'mo')
  const { data } = (await server.users[0].ask('oss/sts')).body
  const headers = { Authorization: data.securityToken, 'Content-Type': 'image/png' }
  const cover = `${data.endpoint}/${encodeURI(NAME)}`
  expect((await fetch(cover, { method: 'PUT', headers, body: 'picture' })).status).toBe(200)
  const files = () => readdirSync(join(server.folder, 'storage')).length
  return { ...server, cover, files }
}

const coversOf = async ({ ask, uid }: Person): Promise<string[]> => {
  const { data } = (await ask('sync', { owner: uid, since: 0, known: 0 })).body
  const rows: { image?: string; custom_image?: string }[] = data.rows.user_items
  return rows.flatMap(({ image = '', custom_image = '' }) => [image, custom_image])
}

const textAt = async (address: string) => (await fetch(address)).text()

test('whoever keeps a work keeps its cover when the author has closed the account', async () => {
  const { users, cover, files } = await startWithCover()
  const [lin, wu, mo] = users
  const elsewhere = cover.replace(/^http:\/\/[^/]+/, 'https://nomra.example')
  await push(lin, { user_items: [{ id: 'written', image: cover }] })
  await push(wu, {
    user_items: [
      { id: 'kept', image: elsewhere },
      { id: 'again', image: 'https://catalogue.example/a.jpg', custom_image: cover },
    ],
  })
  expect(await coversOf(lin)).toEqual([cover, ''])
  const [kept, , catalogue, own] = await coversOf(wu)
  expect(catalogue).toBe('https://catalogue.example/a.jpg')
  expect(own).toContain(`/storage/cover/${wu.uid.slice(0, 10)}`)
  expect(own).toMatch(/_[\da-f]{24}\.png$/)
  expect(kept).toBe(own.replace(/^http:\/\/[^/]+/, 'https://nomra.example'))

  // The covers of lists are chosen among those of the members' works.
  const listCover = async () => (await wu.ask('shared-lists')).body.data[0].cover
  const { id } = (await wu.ask('shared-lists', { title: '一起读', cover })).body.data
  expect(await listCover()).toBe(own)
  await wu.ask(`shared-lists/${id}/update`, { cover: '' })
  await wu.ask(`shared-lists/${id}/update`, { cover })

  await lin.ask('deactivate')
  expect((await fetch(cover)).status).toBe(404)
  expect(await textAt(own)).toBe('picture')
  expect(await listCover()).toBe(own)
  // From one to the next, each has their own.
  await push(mo, { user_items: [{ id: 'third', image: own }] })
  const [last] = await coversOf(mo)
  await wu.ask('deactivate')
  expect(await textAt(last)).toBe('picture')
  expect(files()).toBe(1)
  await mo.ask('deactivate')
  expect(files()).toBe(0)
})

test('covers that were kept before become the own ones of their keepers, too', async () => {
  const { users, cover, folder, stop } = await startWithCover()
  await push(users[1], { user_items: [{ id: 'kept' }] })
  await stop()
  const inDatabase = <T>(work: (db: Database) => T): T => {
    const db = new Database(folder)
    try {
      return work(db)
    } finally {
      db.close()
    }
  }
  inDatabase((db) => {
    db.run(build.updateTable('user_items').set({ image: cover }))
    db.run(build.deleteFrom('migrations').where('feature', '=', 'kept covers'))
  })
  await (await startTestServer({ folder })).stop()
  const [image, key] = inDatabase((db) => [
    db.first(build.selectFrom('user_items').select('image'))?.image,
    db.first(build.selectFrom('objects').select('key').where('uid', '=', users[1].uid))?.key,
  ])
  expect(image).toBe(`${cover.replace(/cover\/.*/, '')}${key}`)
})
