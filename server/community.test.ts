import { expect, test } from 'vitest'
import type { FeedLike, ServerComment } from '@/types/community'
import { type Person, push, startCommunity } from './test-community.js'

test('threads come newest first with their replies from old to new, page by page', async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  const ids: Record<string, string> = {}
  const write = async (user: Person, text: string, thread = '', person = '') => {
    const reply = thread ? { replyToComment: ids[thread], replyToUser: person || undefined } : {}
    ids[text] = (await user.comment('open', text, reply)).data.commentId
  }
  await write(wu, 'a')
  await write(wu, 'b')
  await write(lin, 'a1', 'a', wu.uid)
  await write(wu, 'c')
  await write(wu, 'a2', 'a', lin.uid)
  await write(lin, 'b1', 'b')
  const read = async (cursor = '') =>
    (await lin.ask(`comments/open?size=2${cursor && `&lastCommentId=${cursor}`}`)).body.data
  const first = await read()
  const texts = ({ list }: { list: ServerComment[] }) => list.map(({ content }) => content)
  expect(texts(first)).toEqual(['c', 'b', 'b1'])
  const second = await read(first.nextCursor)
  expect(texts(second)).toEqual(['a', 'a1', 'a2'])
  expect(second).toMatchObject({ hasMore: false, nextCursor: '' })
  expect(second.list[0]).not.toHaveProperty('replyToComment')
  expect(second.list[1]).toMatchObject({ replyToComment: ids.a, ownerSrc: { objectId: lin.uid } })
  expect(second.list[1]).not.toHaveProperty('replyToUserSrc')
  expect(second.list[2]).toMatchObject({ replyToUserSrc: { objectId: lin.uid } })

  const counted = async () => (await lin.ask('feeds/open')).body.data.comments_count
  expect(await counted()).toBe(6)
  expect((await lin.drop(`comments/${ids.a}?feedId=open`)).status).toBe(404)
  expect((await wu.drop(`comments/${ids.a}?feedId=own`)).status).toBe(404)
  expect((await wu.drop(`comments/${ids.a}?feedId=open`)).body.data).toEqual({ deleted: 3 })
  expect(await counted()).toBe(3)
  const device = await lin.ask('sync', { owner: lin.uid, since: 0, known: 0 })
  expect(JSON.stringify(device.body.data.rows.feeds)).toContain('"comments_count":3')
})

test('a thread that is longer than a page goes on in the next one', async () => {
  const { users } = await startCommunity('lin', 'wu', 'mo')
  const [lin] = users
  const old = (await lin.comment('open', 'old')).data.commentId
  const thread = (await lin.comment('open', 'first')).data.commentId
  for (let reply = 0; reply < 505; reply++) {
    await users[reply % 3].comment('open', String(reply), { replyToComment: thread })
  }
  const first = (await lin.ask('comments/open')).body.data
  expect(first.list).toHaveLength(500)
  expect([first.list[1].content, first.list.at(-1).content]).toEqual(['6', '504'])
  const rest = (await lin.ask(`comments/open?lastCommentId=${first.nextCursor}`)).body.data
  expect(rest.list.map(({ content }: ServerComment) => content)).toEqual([...'012345', 'old'])
  expect(rest.list.at(-1).objectId).toBe(old)
  expect(rest.hasMore).toBe(false)
}, 60_000)

test('replies name a comment of the same note, thread and person', async () => {
  const { users } = await startCommunity('lin', 'wu', 'mo')
  const [lin, wu, mo] = users
  await push(wu, { feeds: [{ id: 'other', content: 'other' }] })
  const thread = (await wu.comment('open', 'a')).data.commentId
  const reply = (await lin.comment('open', 'b', { replyToComment: thread })).data.commentId
  const refused: [string, object][] = [
    ['other', { replyToComment: thread }],
    ['open', { replyToComment: reply }],
    ['open', { replyToComment: thread, replyToUser: mo.uid }],
    ['open', { replyToComment: '999' }],
    ['open', { replyToComment: thread, answeredComment: '999' }],
  ]
  for (const [feed, target] of refused) {
    expect(await mo.comment(feed, 'x', target)).toMatchObject({ code: 404, msg: '该评论已删除' })
  }
  for (const content of ['', '  ', 'x'.repeat(201), 7]) {
    expect((await mo.ask('comments/add', { feedId: 'open', content })).status).toBe(400)
  }
  for (const cursor of ['x', '1-', '1-2-3']) {
    expect((await mo.ask(`comments/open?lastCommentId=${cursor}`)).status).toBe(400)
  }
  expect((await mo.ask('comments/open')).body.data.list).toHaveLength(2)
})

test('a reply answers the comment that it names; older apps name only who has written it', async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  const thread = (await lin.comment('open', 'first')).data.commentId
  const inThread = { replyToComment: thread, replyToUser: wu.uid }
  const old = (await wu.comment('open', 'old', { replyToComment: thread })).data.commentId
  await wu.comment('open', 'new', { replyToComment: thread })
  const answered = async () => (await wu.messages())[0].replyToCommentSrc?.content
  const reply = (more = {}) =>
    lin.ask('comments/add', { feedId: 'open', content: 'x', ...inThread, ...more })
  await reply({ answeredComment: old })
  expect(await answered()).toBe('old')
  await reply()
  expect(await answered()).toBe('new')

  // A second deletion finds it gone, and so does a reply.
  for (const deleted of [1, 0]) {
    expect((await wu.drop(`comments/${old}?feedId=open`)).body.data).toEqual({ deleted })
  }
  expect((await reply({ answeredComment: old })).body).toMatchObject({
    code: 404,
    msg: '该评论已删除',
  })
})

test('others find nothing of a private note, also of one that was open before', async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  await wu.comment('open', 'hi')
  await wu.ask('feeds/open/like', {})
  await lin.comment('open', 'answer', { replyToComment: '1' })
  expect(await wu.unread()).toBe(1)
  await push(lin, {}, { feeds: [{ id: 'open', feed_type: 1 }] })
  for (const id of ['own', 'open', 'nothing']) {
    for (const path of [`feeds/${id}`, `feeds/${id}/likes`, `comments/${id}`]) {
      expect([path, (await wu.ask(path)).status]).toEqual([path, 404])
      if (id !== 'nothing') expect((await lin.ask(path)).status).toBe(200)
    }
    expect(await wu.comment(id, 'x')).toMatchObject({ code: 404 })
    const report = { feed: id, message: 'x', category: '其他' }
    expect((await wu.ask('user/upload_complaint', report)).status).toBe(404)
  }
  expect(await wu.messages()).toEqual([])
  expect(await wu.unread()).toBe(0)
})

test('messages tell each thing once, and what is gone tells no more', async () => {
  const { users } = await startCommunity('lin', 'wu', 'mo')
  const [lin, wu, mo] = users
  const types = async (user: Person) => (await user.messages()).map(({ type }) => type)
  for (const method of ['ask', 'drop', 'ask'] as const) {
    await wu[method]('feeds/open/like', {})
    await wu[method](`user/follow/${lin.uid}`, {})
  }
  await lin.ask('feeds/open/like', {})
  expect(await types(lin)).toEqual([1, 3])

  const thread = (await wu.comment('open', 'question')).data.commentId
  await lin.ask('message/read_all', {})
  expect(await lin.unread()).toBe(0)
  const target = { replyToComment: thread, replyToUser: wu.uid }
  const answer = (await mo.comment('open', 'answer', target)).data.commentId
  expect(await lin.unread()).toBe(1)
  const source = { objectId: mo.uid, nickname: expect.any(String), avatar: '' }
  const about = { ownerSrc: source, replyToFeedSrc: { objectId: 'open' } }
  expect((await lin.messages())[0]).toMatchObject({
    ...about,
    type: 2,
    content: '',
    replyToCommentSrc: { content: 'answer' },
  })
  expect(await wu.messages()).toMatchObject([
    { ...about, type: 4, content: 'answer', replyToCommentSrc: { content: 'question' } },
  ])

  await mo.drop(`comments/${answer}?feedId=open`)
  expect(await wu.messages()).toMatchObject([{ type: 4, content: '' }])
  expect((await wu.messages())[0]).not.toHaveProperty('replyToCommentSrc')
  await wu.drop('feeds/open/like')
  await wu.drop(`user/follow/${lin.uid}`)
  expect(await types(lin)).toEqual([2, 2])
})

test('follows show on both sides and end from both', async () => {
  const { users } = await startCommunity('lin', 'wu', 'mo')
  const [lin, wu, mo] = users
  const ids = async (user: Person, list: string, side: string) =>
    (await user.ask(`user/${list}?page=1&size=40`)).body.data.map(
      (row: Record<string, { objectId: string }>) => row[side].objectId,
    )
  await lin.ask(`user/follow/${wu.uid}`, {})
  await lin.ask(`user/follow/${mo.uid}`, {})
  await lin.ask(`user/follow/${wu.uid}`, {})
  expect(await ids(lin, 'followees', 'followedSrc')).toEqual([mo.uid, wu.uid])
  expect(await ids(wu, 'followers', 'ownerSrc')).toEqual([lin.uid])
  expect((await lin.ask(`users/${wu.uid}`)).body.data).toMatchObject({ follow: true })
  await wu.drop(`user/follower/${lin.uid}`)
  await lin.drop(`user/follow/${mo.uid}`)
  expect(await ids(lin, 'followees', 'followedSrc')).toEqual([])
  expect((await lin.ask(`user/follow/${lin.uid}`, {})).status).toBe(400)
  expect((await lin.ask('user/follow/nobody', {})).status).toBe(404)
})

test('likes come newest first, page by page', async () => {
  const { users } = await startCommunity('lin', 'wu', 'mo')
  for (const user of users) await user.ask('feeds/open/like', {})
  const [lin, wu, mo] = users
  const first = (await lin.ask('feeds/open/likes?size=2')).body.data
  expect(first.list.map(({ owner }: FeedLike) => owner)).toEqual([mo.uid, wu.uid])
  const second = (await lin.ask(`feeds/open/likes?size=2&lastId=${first.nextCursor}`)).body.data
  expect(second).toMatchObject({ list: [{ userId: lin.uid }], hasMore: false })
})

test('a flood ends for whoever sends it, and for nobody else', async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  const answers = new Set<number>()
  for (let number = 0; number < 201; number++) answers.add((await wu.comment('open', 'x')).code)
  expect([...answers]).toEqual([200, 429])
  expect((await lin.comment('open', 'x')).code).toBe(200)
}, 60_000)

test('strangers read and write nothing', async () => {
  const { call, users } = await startCommunity('lin')
  const [{ uid }] = users
  const reads = ['feeds/timeline', 'feeds/follow-completions', 'feeds/open', 'feeds/open/likes']
  reads.push(`feeds/get_user?id=${uid}`, `feeds/user/${uid}`, 'comments/open', 'message/get_all')
  reads.push('user/followees', 'user/followers', `users/${uid}/items`, `users/${uid}/rankings`)
  reads.push('record/daily', 'shared-lists', 'shared-lists/any', 'shared-lists/any/items/any/feeds')
  const writes = [
    'shared-lists/join',
    'shared-lists/any/items/patch',
    'comments/add',
    `user/follow/${uid}`,
    'message/read_all',
    'user/upload_complaint',
  ]
  for (const path of reads) expect([path, (await call(path)).status]).toEqual([path, 401])
  for (const path of writes) expect([path, (await call(path, '', {})).status]).toEqual([path, 401])
})
