import { expect, test } from 'vitest'
import { readPosts } from '@/services/platform-posts'
import { readDetail } from '@/services/shared-list-answers'
import type { SyncAnswer } from '@/types/sync'
import { getProgressState, getProgressStep } from '@/views/shared-lists/progress'
import { type Answer, startTestServer } from '../../server/test-server.js'
import '../settings.js'
import { coverAt } from '../cover.js'
import { moveIn } from './move-in.js'
import { HOST } from './persons.js'
import { peoplePictures } from './pictures.js'
import { RANKINGS } from './platform.js'

const startTown = async () => {
  const server = await startTestServer({ more: moveIn })
  const { access_token: token, properties } = await server.enter(HOST.email)
  const read = async (path: string): Promise<Answer['body']> => {
    const { status, body } = await server.call(path, token)
    expect([path, status]).toEqual([path, 200])
    return body.data
  }
  return { ...server, token, properties, read }
}

test('whoever signs in as the made-up person finds every list filled', async () => {
  const { address, clock, call, properties, read, token } = await startTown()
  const uid = properties.id
  expect(properties.nickname).toBe(HOST.name)

  for (const path of [
    'feeds/timeline?lastSeqId=0&size=20',
    'feeds/follow-completions',
    'user/followees',
    'user/followers',
    `feeds/user/${uid}?size=10`,
    `users/${uid}/items?page=1&size=10`,
    `users/${uid}/rankings`,
    'feeds/get_label?label=nomra-slow-reading',
    'platform/discover',
    'record/daily?page=1&size=20',
  ]) {
    const data = await read(path)
    expect([path, (data.list ?? data).length >= 5]).toEqual([path, true])
  }
  expect(await read('platform/accounts')).toHaveLength(11)

  const messages: { type: number; content: string }[] = []
  for (let page = 1, total = 1; messages.length < total; page++) {
    const { list, ...all } = await read(`message/get_all?page=${page}&size=20`)
    messages.push(...list)
    total = all.total
  }
  const types = new Set(messages.map(({ type }) => type))
  expect([...types].sort()).toEqual([0, 1, 2, 3, 4, 5, 6])
  const [link = ''] = messages
    .map(({ content }) => content.split('&&#'))
    .flatMap(([, link]) => link ?? [])
  expect(link).toMatch(`${address}/`)
  expect(await (await fetch(link)).text()).toContain('<h1>')

  // Nothing is dated later than now, and everything is in order.
  const { data }: { data: SyncAnswer } = (
    await call('sync', token, { owner: uid, since: 0, known: 0 })
  ).body
  const rows = Object.values(data.rows).flat()
  expect(rows.length).toBeGreaterThan(150)
  for (const { title = '', created_at, updated_at, stime = 0, etime = 0 } of rows) {
    const times = [created_at, updated_at, stime, etime].map(Number)
    expect([title, times.every((time) => time >= 0 && time <= clock.now)]).toEqual([title, true])
    if (etime) expect(Number(stime)).toBeLessThanOrEqual(Number(etime))
  }
  const collected = (data.rows.user_labels ?? []).filter(({ options }) =>
    String(options).includes('"favorite"'),
  )
  expect(collected.length).toBeGreaterThanOrEqual(3)
})

test('there is much to read below some notes, and pictures come from the stand-in', async () => {
  const { read } = await startTown()
  const { list } = await read('feeds/timeline?lastSeqId=0&size=50')
  const notes: { id: string; contentJSON: string; comments_count: number; likes_count: number }[] =
    list
  const busiest = notes.toSorted((a, b) => b.comments_count - a.comments_count)[0]
  expect(busiest?.likes_count).toBeGreaterThan(30)
  const { list: comments } = await read(`comments/${busiest?.id}?size=100`)
  expect(comments).toHaveLength(busiest?.comments_count ?? 0)
  const threads = comments.filter((comment: object) => !('replyToComment' in comment))
  expect(threads.length).toBeGreaterThan(20)

  const photos = notes.flatMap(({ contentJSON }) => [
    ...JSON.parse(contentJSON).matchAll(/<img src="([^"]+)"/g),
  ])
  expect(photos.length).toBeGreaterThan(1)
  const avatars = (await read('user/followees'))
    .map(({ followedSrc }: { followedSrc: { avatar: string } }) => followedSrc.avatar)
    .filter((avatar: string) => avatar.startsWith('http'))
  for (const address of [...photos.map(([, address]) => address), ...avatars]) {
    const request = { method: 'GET', host: '', query: new URLSearchParams(), headers: {}, body: '' }
    const path = new URL(address).pathname
    const bytes = Buffer.alloc(0)
    const answer = await peoplePictures.answer({ ...request, bytes, path, day: 0 })
    expect([address, answer?.type]).toEqual([address, 'image/svg+xml'])
  }
  for (const { info } of list) expect(coverAt(info.image)).toBeDefined()
})

test('the public rankings stand on more than one page', async () => {
  const { read } = await startTown()
  const accounts: { id: string; name: string }[] = await read('platform/accounts')
  const id = accounts.find(({ name }) => name === RANKINGS)?.id
  const first = await read(`platform/accounts/${id}/feeds?size=20`)
  const second = await read(`platform/accounts/${id}/feeds?size=20&cursor=${first.next_cursor}`)
  const pages = [first, second].map(({ list }) =>
    readPosts(list).flatMap((post) => (post.content_type === 3 ? post.payload : [])),
  )
  expect(pages.map(({ length }) => length)).toEqual([4, 4])
  for (const { id, image, list } of pages.flat()) {
    expect([id, image]).not.toContain('')
    for (const entry of list) {
      expect(entry.originList[0]).toEqual({ id: entry.id, origin: entry.origin })
    }
  }
  const kinds = new Set(
    (await read('platform/discover?size=100')).list.map(
      ({ content_type }: { content_type: number }) => content_type,
    ),
  )
  expect([...kinds].sort()).toEqual([1, 2, 3, 4])
})

test('shared lists are there to own, to follow and to join, with members at every stage', async () => {
  const { call, properties, read, token } = await startTown()
  const lists: { id: string; owner: string }[] = await read('shared-lists')
  const own = lists.filter(({ owner }) => owner === properties.id)
  expect([own.length, lists.length]).toEqual([2, 4])
  const stages = new Set<string>()
  for (const { id } of lists) {
    const { items, members, progress } = readDetail(await read(`shared-lists/${id}`))
    expect(items.length).toBeGreaterThanOrEqual(3)
    if (progress.length < items.length * members.length) stages.add('unmapped')
    for (const row of progress) {
      if (row.userId !== properties.id) stages.add(getProgressState(row) + getProgressStep(row))
    }
    if (id !== own.at(-1)?.id) continue
    expect(members.filter(({ deactivated }) => deactivated)).toHaveLength(1)
    const notes = items.map((item) => read(`shared-lists/${id}/items/${item.id}/feeds`))
    expect((await Promise.all(notes)).flatMap(({ list }) => list).length).toBeGreaterThan(5)
  }
  expect([...stages]).toEqual(expect.arrayContaining(['unmapped', 'todo', 'done']))
  expect([...stages].some((stage) => /^doing\d+\/\d+$/.test(stage))).toBe(true)

  const join = async (code: string) => (await call('shared-lists/join', token, { code })).body.code
  const answers = ['260801', '260802', '260803', '260804'].map(join)
  expect(await Promise.all(answers)).toEqual([200, 423, 409, 410])
})

test('a server that has a user stays as it is', async () => {
  const server = await startTestServer()
  await server.enter('lin@example.com')
  await server.stop()
  const again = await startTestServer({ folder: server.folder, more: moveIn })
  const { access_token } = await again.enter('lin@example.com')
  expect((await again.call('platform/accounts', access_token)).body.data).toEqual([])
  expect((await again.call('user/search?key=%E5%B1%B1', access_token)).body.data).toEqual([])
})
