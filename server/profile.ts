import type { FastifyInstance } from 'fastify'
import { contains } from '@/db/sql-builder'
import { lookOf, plainName } from '@/utils/plain-name'
import { AVATAR } from './accounts.js'
import { ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'
import { dropAvatars } from './storage.js'

/** What a user shows of themselves, and how others find it. */
export function profile(api: FastifyInstance, site: Site): void {
  const { accounts, db } = site

  api.post('/user/avatar', async (request) => {
    const body = new Input(request.body)
    const avatar = body.matching('avatar', 1000, AVATAR, 'a colour or the address of a picture')
    const before = accounts.find('id', request.uid)?.avatar ?? ''
    accounts.update(request.uid, { avatar })
    await dropAvatars(site, request.uid, { before, after: avatar })
    return ok()
  })

  api.post('/user/nickname', async (request) => {
    const nickname = plainName(new Input(request.body).text('nickname', 40))
    if (!nickname) throw new Refusal(400, 'nickname must not be empty')
    const holder = accounts.find('look', lookOf(nickname))
    if (holder && holder.id !== request.uid) return { code: 201, msg: 'the nickname is taken' }
    accounts.rename(request.uid, nickname)
    return ok()
  })

  api.post('/user/address', async (request) => {
    const body = new Input(request.body)
    const address = {
      name: body.text('name', 100),
      phone: body.text('phone', 20),
      address: body.text('address', 500),
      location: body.texts('location', 3, 50),
    }
    accounts.update(request.uid, { address: JSON.stringify(address) })
    return ok()
  })

  api.get<{ Params: { uid: string } }>('/users/:uid', async ({ params, uid }) => {
    const account = accounts.find('id', params.uid)
    if (!account) throw new Refusal(404, 'there is no such user')
    const { id, nickname, avatar } = account
    const follow = accounts.follows(uid, id)
    return ok({ objectId: id, nickname, avatar, statistic: accounts.statistic(id), follow })
  })

  api.get('/user/search', async (request) => {
    const query = new Input(request.query)
    const key = query.text('key', 100).trim()
    const page = query.count('page', 1, 10_000, 1)
    const size = query.count('size', 1, 100, 15)
    if (!key) return ok([])
    const found = build
      .selectFrom('users')
      .select(['id as objectId', 'nickname', 'avatar'])
      .where(contains('nickname', key))
      .orderBy('nickname')
      .limit(size)
      .offset((page - 1) * size)
    return ok(db.all(found))
  })
}
