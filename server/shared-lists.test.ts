/*
 * Drives the shared lists from outside, through the server's requests: people of a small test
 * community make lists, join them by code, change them together and read each other's progress,
 * notes and messages. The helpers at the top reduce an answer to what a test compares, such as the
 * code in its body or the titles of a list strung together. Many tests begin with startList, whose
 * users come in the order owner, editor, viewer and then strangers. Within a test the steps build
 * on one another, so their order counts, and days pass only by adding to clock.now.
 */
import { expect, test } from 'vitest'
import type { SharedListDetail } from '@/types/shared-list'
import { type Person, push, startCommunity } from './test-community.js'
import { startTestServer } from './test-server.js'

const DAY = 24 * 60 * 60_000

/**
 * Id, title and number are the same text, which lets titles spell the order of a list as one word.
 * What is in more wins, because it is spread last.
 */
const work = (id: string, more = {}) => ({ id, title: id, did: id, origin: 'douban', ...more })

/**
 * The form is spread over the default title, so a test can add a visibility or replace the title.
 */
const makeList = async ({ ask }: Person, form = {}): Promise<string> =>
  (await ask('shared-lists', { title: '一起读', ...form })).body.data.id

/**
 * Reads the list as this person sees it. Two members can get different answers, for instance about
 * the code or about a link without a record.
 */
const detailOf = async ({ ask }: Person, list: string): Promise<SharedListDetail> =>
  (await ask(`shared-lists/${list}`)).body.data

/**
 * Has to be asked as the owner, since the detail leaves the code out for the other members.
 */
const codeOf = async (owner: Person, list: string): Promise<string> =>
  (await detailOf(owner, list)).list.inviteCode

/** The code of the answer, which arrives whatever it says. */
async function codeFrom(answer: Promise<{ status: number; body: { code: number } }>) {
  const { status, body } = await answer
  // A refusal such as 403 or 404 is a code in the body, under the HTTP status 200. Any other
  // status fails here and is not mistaken for a refusal.
  expect(status).toBe(200)
  return body.code
}

/**
 * Answers the code alone; what the change did to the list is read afterwards with titles.
 */
const patch = ({ ask }: Person, list: string, change: object) =>
  codeFrom(ask(`shared-lists/${list}/items/patch`, change))

/**
 * Joins the titles in the order of the list, so that works a, b and c read as abc.
 */
const titles = async (user: Person, list: string) =>
  (await detailOf(user, list)).items.map(({ title }) => title).join('')

/** The first owns a list with works a, b and c; the second edits it, the third views it. */
async function startList(...strangers: string[]) {
  const server = await startCommunity('lin', 'wu', 'mo', ...strangers)
  const [lin, wu, mo] = server.users
  const list = await makeList(lin)
  const code = await codeOf(lin, list)
  for (const user of [wu, mo])
    expect((await user.ask('shared-lists/join', { code })).body.data.id).toBe(list)
  // Joining has made both of them viewers. Role 2 turns wu into an editor, while mo stays what
  // joining made him.
  expect(await codeFrom(lin.ask(`shared-lists/${list}/members/${wu.uid}/role`, { role: 2 }))).toBe(
    200,
  )
  // The records have to be there before the list can take them up, as a record that cannot be
  // found is answered with 404.
  await push(lin, { user_items: ['a', 'b', 'c'].map((id) => work(id)) })
  const items = ['a', 'b', 'c'].map((userItemId) => ({ userItemId }))
  expect(await codeFrom(lin.ask(`shared-lists/${list}/items/save`, { items }))).toBe(200)
  // Items have ids of their own. In the tests a, b and c without quotes are these, whereas 'a',
  // 'b' and 'c' are the records of lin.
  const [a, b, c] = (await detailOf(lin, list)).items.map(({ id }) => id)
  return { ...server, list, code, a, b, c }
}

test('everybody may do what their role allows, and strangers nothing', async () => {
  const { users, list, a, b } = await startList('xu')
  const [lin, wu, mo, xu] = users
  await push(wu, { user_items: [work('w')] })
  const added = [{ clientKey: 'new_1', userItemId: 'w' }]
  const [owner, editor, viewer, stranger] = [lin, wu, mo, xu]
  type Row = [Person, number]
  // The rows run from top to bottom and change the list as they go. Record w belongs to wu, hence
  // 404 for the owner who tries to add it and 200 for the editor. Once mo is removed he gets 403
  // like a stranger, and so does wu after leaving. In the last row the owner deletes the list and
  // asks again: the membership went with the list, so the answer is 403 and not 404.
  const calls: [string, object | 'read' | 'drop', ...Row[]][] = [
    ['', 'read', [owner, 200], [editor, 200], [viewer, 200], [stranger, 403]],
    ['/update', { title: 'x' }, [stranger, 403], [viewer, 403], [editor, 403], [owner, 200]],
    ['/invite/reset', {}, [stranger, 403], [viewer, 403], [editor, 403], [owner, 200]],
    ['/items/save', { items: [] }, [stranger, 403], [viewer, 403], [editor, 200], [owner, 200]],
    ['/items/patch', { removed: [b] }, [stranger, 403], [viewer, 403], [editor, 200]],
    ['/items/patch', { added }, [stranger, 403], [viewer, 403], [owner, 404], [editor, 200]],
    [`/items/${a}/mapping`, { userItemId: 'w' }, [stranger, 403], [viewer, 200], [editor, 200]],
    [`/items/${a}/mapping`, 'drop', [stranger, 403], [viewer, 200]],
    [`/items/${a}/feeds`, 'read', [stranger, 403], [viewer, 200]],
    [`/members/${mo.uid}/role`, { role: 2 }, [stranger, 403], [viewer, 403], [editor, 403]],
    [`/members/${lin.uid}/role`, { role: 1 }, [editor, 403], [owner, 404]],
    [`/members/${mo.uid}`, 'drop', [stranger, 403], [viewer, 403], [editor, 403], [owner, 200]],
    ['/leave', {}, [stranger, 403], [viewer, 403], [owner, 403], [editor, 200]],
    ['', 'drop', [stranger, 403], [viewer, 403], [editor, 403], [owner, 200], [owner, 403]],
  ]
  for (const [path, what, ...rows] of calls) {
    for (const [user, code] of rows) {
      const full = `shared-lists/${list}${path}`
      const answer =
        what === 'drop' ? user.drop(full) : user.ask(full, what === 'read' ? undefined : what)
      // The path and the place of the user stand on both sides so that a failure names the call
      // behind a wrong code.
      expect([path, users.indexOf(user), await codeFrom(answer)]).toEqual([
        path,
        users.indexOf(user),
        code,
      ])
    }
  }
  // Mo was removed, wu has left, the list of lin is deleted and xu was never in it, so none of the
  // four has a list.
  for (const { ask } of users) expect((await ask('shared-lists')).body.data).toEqual([])
})

test('a code opens a list for three days, to 20 members, as long as it is not private', async () => {
  // With lin there are 22 accounts: wu is user0, others holds user1 to user20, and last is user20.
  const names = Array.from({ length: 21 }, (_, number) => `user${number}`)
  const { clock, users } = await startCommunity('lin', ...names)
  const [lin, wu, ...others] = users
  const last = others.at(-1) ?? wu
  const list = await makeList(lin, { visibility: 1 })
  const join = ({ ask }: Person, code: string) => codeFrom(ask('shared-lists/join', { code }))
  const update = (visibility: number) =>
    lin.ask(`shared-lists/${list}/update`, { title: 't', visibility })
  // A private list is made without a code and gets its first one when it is opened.
  expect(await codeOf(lin, list)).toBe('')
  await update(0)
  const first = await codeOf(lin, list)
  expect(first).toMatch(/^\d{6}$/)
  // A space and the first five digits make six characters, so the length is right and there is
  // still no such code.
  expect(await join(wu, ` ${first}`.slice(0, 6))).toBe(404)
  expect(await join(wu, first)).toBe(200)
  expect((await detailOf(wu, list)).list).not.toHaveProperty('inviteCode')

  // At the very moment of its end the code is over. Wu still gets 200 with it, because membership
  // is looked at before the expiry.
  clock.now += 3 * DAY
  expect(await join(last, first)).toBe(410)
  expect(await join(wu, first)).toBe(200)
  // The new code takes the place of the old one, which then belongs to no list: what was 410
  // becomes 404.
  const renewed = (await lin.ask(`shared-lists/${list}/invite/reset`, {})).body.data
  expect(Date.parse(renewed.inviteExpireAt)).toBe(clock.now + 3 * DAY)
  expect(await join(last, first)).toBe(404)
  // Closing the list keeps its code, so the answer is 423 rather than 404. Opening it draws
  // another, which cannot be the same by chance, since codes still in force are passed over.
  await update(1)
  expect(await join(last, renewed.inviteCode)).toBe(423)
  await update(0)
  const code = await codeOf(lin, list)
  expect(code).not.toBe(renewed.inviteCode)
  // Lin, wu and these 18 make 20 members. Last would be the twenty-first and gets 409.
  for (const user of others.slice(0, 18)) expect(await join(user, code)).toBe(200)
  expect(await join(last, code)).toBe(409)
  expect((await wu.ask('shared-lists')).body.data).toMatchObject([{ id: list, memberCount: 20 }])
}, 60_000)

test('whoever guesses at codes soon has to stop, and nobody else at the same address', async () => {
  // With a proxy trusted at the local address, a test can say which address a call comes from.
  const { call, enter, clock } = await startTestServer({ trustProxy: ['127.0.0.1'] })
  const join = async (token: string, code: string, caller: string) =>
    (await call('shared-lists/join', token, { code }, caller)).body.code
  const { access_token: owner } = await enter('lin@example.com')
  const { id } = (await call('shared-lists', owner, { title: 't' })).body.data
  const { inviteCode } = (await call(`shared-lists/${id}`, owner)).body.data.list
  // The guess must be wrong for certain: 000000, unless the list has drawn just that, and then
  // 000001.
  const wrong = inviteCode === '000000' ? '000001' : '000000'
  const guesses: number[] = []
  // Four accounts at one address guess eleven times each, 44 times in all. Afterwards even the
  // right code gets 429, so knowing it does not help an account that has used up its tries.
  for (const name of ['a', 'b', 'c', 'd']) {
    const { access_token: token } = await enter(`${name}@example.com`, '192.0.2.1')
    for (let guess = 0; guess < 11; guess++) guesses.push(await join(token, wrong, '192.0.2.1'))
    expect(await join(token, inviteCode, '192.0.2.1')).toBe(429)
  }
  // The fourth account has fewer tries.
  expect(guesses.filter((code) => code === 404)).toHaveLength(33)
  // Wu comes from the same address but has not guessed yet, and can still miss once and then join.
  const { access_token: token } = await enter('wu@example.com', '192.0.2.1')
  expect(await join(token, wrong, '192.0.2.1')).toBe(404)
  expect(await join(token, inviteCode, '192.0.2.1')).toBe(200)
  // The stop does not last: a day later the first of the four accounts gets in with the right
  // code.
  clock.now += DAY
  const { access_token: late } = await enter('a@example.com', '192.0.2.1')
  expect(await join(late, inviteCode, '192.0.2.1')).toBe(200)
})

test('the state of the linked records shows, and of their rounds no more than a count', async () => {
  const { users, list, a, b } = await startList()
  const [lin, wu, mo] = users
  const link = (user: Person, item: string, userItemId: string) =>
    codeFrom(user.ask(`shared-lists/${list}/items/${item}/mapping`, { userItemId }))
  const rowsOf = async (reader: Person, user: Person) =>
    (await detailOf(reader, list)).progress.filter(({ userId }) => userId === user.uid)

  // Lin has made no mapping call. Adding works from one's own records links these records as well.
  expect((await rowsOf(wu, lin)).map(({ userItemId }) => userItemId)).toEqual(['a', 'b', 'c'])
  // The record is still on its way.
  expect(await link(wu, a, 'w')).toBe(200)
  // A link without its record shows to its own user alone, with empty times.
  expect(await rowsOf(lin, wu)).toEqual([])
  expect(await rowsOf(wu, wu)).toMatchObject([
    { listItemId: a, userItemId: 'w', stime: '', etime: '' },
  ])
  // Others may learn the total of the first round and its step 12. The unit, the titles, the
  // pictures, step 3 and the round of 9 must not come through.
  const stepInfo = [{ step: 3 }, { step: 12, stepTitle: 'secret', stepImages: ['secret'] }]
  const rounds = [{ total: 20, unit: '页', stepInfo, stepTitle: 'secret' }, { total: 9 }]
  // The record holds stime as milliseconds and the answer gives it as text: DAY comes out as
  // 1970-01-02T00:00:00.000Z.
  await push(wu, { user_items: [work('w', { stime: DAY, time_info: JSON.stringify(rounds) })] })
  expect(await rowsOf(lin, wu)).toEqual([
    {
      listItemId: a,
      userId: wu.uid,
      userItemId: 'w',
      status: 0,
      stime: new Date(DAY).toISOString(),
      etime: '',
      timeInfo: [{ total: 20, stepInfo: [{ step: 12 }] }],
    },
  ])

  // The record of somebody else tells nothing, neither now nor later.
  await link(mo, b, 'w')
  expect(await rowsOf(lin, mo)).toEqual([])
  await wu.drop(`shared-lists/${list}/items/${a}/mapping`)
  expect(await rowsOf(wu, wu)).toEqual([])
  // A record may be missing when it is linked, but the item may not.
  expect(await link(wu, 'nothing', 'w')).toBe(404)
})

test('a list that is made with works comes with all of them or not at all', async () => {
  const { users } = await startCommunity('lin')
  const [lin] = users
  await push(lin, { user_items: ['a', 'b'].map((id) => work(id)) })
  const make = (...ids: string[]) =>
    codeFrom(
      lin.ask('shared-lists', { title: '', items: ids.map((userItemId) => ({ userItemId })) }),
    )
  // The second call fails at its last work, after a could be found. That one list remains shows
  // that nothing half made is kept, and its titles ba show that works stay in the order of the
  // request.
  expect([await make('b', 'a'), await make('a', 'gone')]).toEqual([200, 404])
  const lists: { id: string }[] = (await lin.ask('shared-lists')).body.data
  expect(await Promise.all(lists.map(({ id }) => titles(lin, id)))).toEqual(['ba'])
})

test('two people who change a list at once both get what they have done', async () => {
  const { users, list, a, b, c } = await startList()
  const [lin, wu] = users
  // Records x of lin and x2 of wu have the same number and origin, so they stand for one work.
  // Record y has no number at all.
  await push(lin, { user_items: [work('x'), work('y', { did: '' })] })
  await push(wu, { user_items: [work('v'), { ...work('x2'), did: 'x' }] })
  // Until a new work has an id, order refers to it by its clientKey: added('v', 'x2') makes v
  // new_1 and x2 new_2.
  const added = (...ids: string[]) =>
    ids.map((userItemId, i) => ({ clientKey: `new_${i + 1}`, userItemId }))

  // Both begin with a, b and c.
  expect(await patch(lin, list, { added: added('x'), removed: [b], order: ['new_1', a, c] })).toBe(
    200,
  )
  // Wu's order knows nothing of lin's change, which has left x, a and c. The removed b is passed
  // over, and new_2 turns out to be the x that is already there, so that moves instead of coming
  // twice. The result is c, x, a, v.
  const order = [c, 'new_2', b, a, 'new_1']
  expect(await patch(wu, list, { added: added('v', 'x2'), order })).toBe(200)
  expect(await titles(lin, list)).toBe('cxav')
  const { items, progress } = await detailOf(wu, list)
  // The one item carries the links of both people, each to a record of their own.
  const x = items[1]?.id
  expect(
    progress
      .filter(({ listItemId }) => listItemId === x)
      .map(({ userItemId }) => userItemId)
      .sort(),
  ).toEqual(['x', 'x2'])

  // Works without a number are told apart by the record that they came from.
  expect(await patch(lin, list, { added: added('y') })).toBe(200)
  // Without an order new works go to the front, which has put y before c. This second call adds
  // nothing: y comes from the same record, and a is there by its number.
  expect(await patch(lin, list, { added: added('y', 'a') })).toBe(200)
  expect(await titles(lin, list)).toBe('ycxav')

  // A record can be linked to another work; its own is added all the same.
  await lin.ask(`shared-lists/${list}/items/${c}/mapping`, { userItemId: 'b' })
  expect(await patch(lin, list, { added: added('b') })).toBe(200)
  expect(await titles(lin, list)).toBe('bycxav')

  // Nothing of a change is done when a record is missing or belongs to somebody else.
  for (const id of ['later', 'v']) {
    // There is no record called later, and v is one of wu's. The removal of a belongs to the same
    // refused change, so a has to be there afterwards.
    expect(await patch(lin, list, { added: added('b', id), removed: [a] })).toBe(404)
  }
  expect(await titles(lin, list)).toBe('bycxav')
})

test('what somebody moves in a list leaves the order that others have given it', async () => {
  const { users, list, a, b, c } = await startList()
  const [lin, wu] = users
  await push(wu, { user_items: [work('w')] })
  const added = [{ clientKey: 'new_1', userItemId: 'w' }]
  // All begin with a, b and c.
  expect(await patch(lin, list, { order: [c, a, b], moved: [c] })).toBe(200)
  // Lin's change has made the order c, a, b. Wu's order still puts a before c, but names only b as
  // moved, so c stays before a. The moved b goes to the front and the new w follows it: b, w, c,
  // a.
  expect(await patch(wu, list, { added, order: [b, 'new_1', a, c], moved: [b] })).toBe(200)
  expect(await titles(lin, list)).toBe('bwca')
  // A single id in place of an array of ids is refused.
  expect(await patch(wu, list, { order: [b, a, c], moved: 'b' })).toBe(400)
})

test('a change to what is said of a list leaves the rest as it is', async () => {
  const { users } = await startCommunity('lin')
  const [lin] = users
  const form = { title: 't', description: 'd', cover: 'c', visibility: 1 }
  const list = await makeList(lin, form)
  const update = (change: object) => codeFrom(lin.ask(`shared-lists/${list}/update`, change))
  expect(await update({ title: 'x' })).toBe(200)
  // The list began as a private one, and a new title gives it no code.
  expect((await detailOf(lin, list)).list).toMatchObject({ ...form, title: 'x', inviteCode: '' })
  expect(await update({ description: '', visibility: 0 })).toBe(200)
  // The code is kept for the comparison after the next change. As the list is open by then, a new
  // cover must leave both the code and its expiry alone.
  const { inviteCode, ...opened } = (await detailOf(lin, list)).list
  expect(opened).toMatchObject({ title: 'x', description: '', cover: 'c', visibility: 0 })
  expect(await update({ cover: '' })).toBe(200)
  expect((await detailOf(lin, list)).list).toMatchObject({ ...opened, cover: '', inviteCode })
  // A field may be left out or be empty, but null is refused.
  expect(await update({ title: null })).toBe(400)
})

test('nobody is in more than a hundred lists, and learns so', async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  const code = await codeOf(wu, await makeList(wu))
  // Lists of one's own count like joined ones, so these hundred leave no room.
  for (let number = 0; number < 100; number++) await makeList(lin)
  const rank = { sourceRank: 'id:5', title: '', cover: '', description: '', items: [] }
  // Joining, making and copying all make the user a member, and each has to meet the same limit.
  expect(await codeFrom(lin.ask('shared-lists/join', { code }))).toBe(422)
  expect(await codeFrom(lin.ask('shared-lists', { title: 't' }))).toBe(422)
  expect(await codeFrom(lin.ask('shared-lists/from-public', rank))).toBe(422)
  expect((await lin.ask('shared-lists')).body.data).toHaveLength(100)
})

test('a film and a series may share a number, which a film of an unknown kind has as well', async () => {
  const { users, list } = await startList()
  const [lin] = users
  // JSON.stringify leaves out what is undefined, so without a kind the tickets are an empty
  // object.
  const film = (id: string, mediaType?: string) =>
    work(id, { did: '7', origin: 'tmdb', tickets: JSON.stringify({ mediaType }) })
  await push(lin, { user_items: [film('d', 'movie'), film('e'), film('f', 'tv')] })
  // Film d goes in first. The unknown kind of e matches it, so e is answered with 200 and adds
  // nothing. The series f is a work of its own in spite of the number 7 and goes to the front: f,
  // d, a, b, c.
  for (const userItemId of ['d', 'e', 'f']) {
    const added = [{ clientKey: 'new_1', userItemId }]
    expect(await patch(lin, list, { added })).toBe(200)
  }
  expect(await titles(lin, list)).toBe('fdabc')
})

test('a public ranking is copied once, and without anything but descriptions', async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  // The status and the tickets have to be dropped. The author given as plain text must become an
  // array, and the number 7 a text.
  const info = { author: 'Lu Xun', pubdate: '1923', status: 1, tickets: { url: 'secret' }, desc: 7 }
  const entry = { did: '1', origin: 'douban', image: '', title: '呐喊', type: 1, info }
  // The third entry repeats the first, and type 9 comes out as 0, so two works are left: number 1
  // with type 1 and number 2 with type 0.
  const items = [entry, { ...entry, did: '2', type: 9 }, entry]
  const rank = { sourceRank: 'id:5', title: '榜单', cover: '', description: '', items }
  const copy = async ({ ask }: Person, change = {}) =>
    (await ask('shared-lists/from-public', { ...rank, ...change })).body.data.id
  const id = await copy(lin)
  // A second copy by the same user from the same source gives back the first list. Its works stay
  // although items is empty this time, as the two copied below show.
  expect(await copy(lin, { items: [] })).toBe(id)
  expect(await copy(wu)).not.toBe(id)
  expect(await copy(lin, { sourceRank: 'title:5' })).not.toBe(id)
  const copied = (await detailOf(lin, id)).items
  expect(copied.map(({ did, type }) => [did, type])).toEqual([
    ['1', 1],
    ['2', 0],
  ])
  expect(JSON.parse(String(copied[0]?.info))).toEqual({
    title: '呐喊',
    subtitle: '',
    author: ['Lu Xun'],
    publisher: '',
    pubdate: '1923',
    desc: '7',
  })
  const lists = (await lin.ask('shared-lists')).body.data
  expect(lists.map(({ sourceRank }: { sourceRank: string }) => sourceRank)).toEqual([
    'title:5',
    'id:5',
  ])
})

test('members read what others have written openly about a work, page by page', async () => {
  const { users, list, a } = await startList('xu')
  const [lin, wu, mo, xu] = users
  const note = (id: string, item: string, created_at: number, more = {}) => ({
    id,
    user_item_id: item,
    content: id,
    created_at,
    ...more,
  })
  // Of these only n1 can appear under item a: n2 is kept back by its feed_type of 1, and n3 is
  // about record b.
  await push(lin, {
    feeds: [note('n1', 'a', 1), note('n2', 'a', 2, { feed_type: 1 }), note('n3', 'b', 3)],
  })
  // Note n5 was created at 2, but its feed_time of 5 counts, which puts it before n4 at 4.
  await push(wu, {
    user_items: [work('w')],
    feeds: [note('n4', 'w', 4), note('n5', 'w', 2, { feed_time: 5 })],
  })
  // Xu uses the same record id but is no member, so n6 must not turn up.
  await push(xu, { feeds: [note('n6', 'w', 6)] })
  await wu.ask(`shared-lists/${list}/items/${a}/mapping`, { userItemId: 'w' })
  // Mo has linked no record to this work and may read all the same. An empty cursor begins at the
  // newest note.
  const read = async (cursor = '') =>
    (await mo.ask(`shared-lists/${list}/items/${a}/feeds?size=2&lastFeedId=${cursor}`)).body.data
  const first = await read()
  expect(first.list.map(({ id }: { id: string }) => id)).toEqual(['n5', 'n4'])
  expect(first.list[1]).toMatchObject({
    userId: wu.uid,
    content: 'n4',
    feedTime: '',
    likes_count: 0,
  })
  // The cursor goes on behind n4, where n1 is all that is left.
  expect(await read(first.nextCursor)).toMatchObject({ list: [{ id: 'n1' }], hasMore: false })
  // The notes of wu go with the membership, and n1 of lin remains.
  await wu.ask(`shared-lists/${list}/leave`, {})
  expect((await read()).list).toHaveLength(1)
})

test('the owner is told who joins, and all who else has finished a work since it was linked', async () => {
  const { clock, users, list, code, a, b, c } = await startList()
  const [lin, wu, mo] = users
  // Shortens each message to its type and the place of its sender among the users, newest first:
  // '5 1' says that wu has joined and '6 1' that wu has finished a work.
  const told = async (user: Person) =>
    (await user.messages()).map(({ type, ownerSrc, refId }) => {
      expect(refId).toBe(list)
      return `${type} ${users.findIndex(({ uid }) => uid === ownerSrc?.objectId)}`
    })
  expect(await told(lin)).toEqual(['5 2', '5 1'])
  // Sends a change to a record that is already there. An etime of 0 takes the finish back.
  const finish = (user: Person, id: string, etime = clock.now) =>
    push(user, {}, { user_items: [{ id, etime }] })
  const link = (user: Person, item: string, userItemId: string) =>
    user.ask(`shared-lists/${list}/items/${item}/mapping`, { userItemId })

  // When they are linked, w is unfinished, old has been finished for a day, and new has no record
  // yet.
  await push(wu, { user_items: [work('w'), work('old', { etime: clock.now - DAY })] })
  await link(wu, a, 'w')
  await link(wu, b, 'old')
  await link(wu, c, 'new')
  // It was finished before it was linked; only its record came later.
  await push(wu, { user_items: [work('new', { etime: clock.now - 60_000 })] })
  // This work was finished already when it was linked, so a later etime is no news.
  await finish(wu, 'old')
  expect(await told(mo)).toEqual([])
  // Finished, taken back and finished again, w is told of just once.
  await finish(wu, 'w')
  await finish(wu, 'w', 0)
  await finish(wu, 'w')
  expect(await told(mo)).toEqual(['6 1'])
  expect(await told(lin)).toEqual(['6 1', '5 2', '5 1'])
  // Nobody is told of what they have finished themselves.
  expect(await told(wu)).toEqual([])

  // Leaving clears the messages about the list for mo, and for lin the one about mo's joining.
  // When mo joins again, '5 2' is back in its former place below the later '6 1'.
  await mo.ask(`shared-lists/${list}/leave`, {})
  expect(await told(mo)).toEqual([])
  expect(await told(lin)).toEqual(['6 1', '5 1'])
  await mo.ask('shared-lists/join', { code })
  expect(await told(lin)).toEqual(['6 1', '5 2', '5 1'])
  // The messages about a list go with it, for all who were in it.
  await lin.drop(`shared-lists/${list}`)
  for (const user of users) expect(await told(user)).toEqual([])
})

test('whoever closes the account stays as a member without a name', async () => {
  const { users, list, a } = await startList()
  const [lin, wu] = users
  await lin.ask('deactivate')
  const { list: head, members, progress } = await detailOf(wu, list)
  expect(members.filter(({ deactivated }) => deactivated)).toEqual([
    { userId: head.owner, nickname: '', avatar: '', role: 0, deactivated: true },
  ])
  // The owner has got another id, and the head and the row of the member agree on it.
  expect(head.owner).not.toBe(lin.uid)
  // Only lin had linked records here, and these links went with the account.
  expect(progress).toEqual([])
  // The list goes on without its owner, and wu can edit it as before.
  expect(await patch(wu, list, { removed: [a] })).toBe(200)
  expect(await titles(wu, list)).toBe('bc')
})
