import type { FastifyInstance } from 'fastify'
import { ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { Limiter } from './limiter.js'
import { FOLLOW, tell } from './messages.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'

const HOUR = 60 * 60_000
const MOST_IN_AN_HOUR = 200
/** Whoever reads the timeline has all of them looked through. */
const MOST_FOLLOWED = 2000

/** Who follows whom. */
export function follows(api: FastifyInstance, site: Site): void {
  const { accounts, db, now } = site
  const started = new Limiter(now, MOST_IN_AN_HOUR, HOUR)

  const follow = (follower: string, followed: string) => {
    if (follower === followed) throw new Refusal(400, 'nobody follows themselves')
    if (!accounts.find('id', followed)) throw new Refusal(404, 'there is no such user')
    if (accounts.follows(follower, followed)) return
    const isTooMuch =
      started.isFull(follower) || accounts.countFollows('follower', follower) >= MOST_FOLLOWED
    if (isTooMuch) throw new Refusal(429, 'too many follows')
    started.count(follower)
    db.write(() => {
      db.run(build.insertInto('follows').values({ follower, followed, time: now() }))
      tell(site, { uid: followed, type: FOLLOW, actor: follower })
    })
  }

  const end = (follower: string, followed: string) =>
    db.run(
      build.deleteFrom('follows').where('follower', '=', follower).where('followed', '=', followed),
    )

  api.post<{ Params: { uid: string } }>('/user/follow/:uid', async ({ params, uid }) => {
    follow(uid, params.uid)
    return ok()
  })

  api.delete<{ Params: { uid: string } }>('/user/follow/:uid', async ({ params, uid }) => {
    end(uid, params.uid)
    return ok()
  })

  api.delete<{ Params: { uid: string } }>('/user/follower/:uid', async ({ params, uid }) => {
    end(params.uid, uid)
    return ok()
  })

  /** The users on the other side of somebody's follows, the latest first. */
  const list = (side: 'follower' | 'followed', uid: string, query: unknown) => {
    const fields = new Input(query)
    const page = fields.count('page', 1, 10_000, 1)
    const size = fields.count('size', 1, 100, 40)
    const other = side === 'follower' ? 'followed' : 'follower'
    return db.all(
      build
        .selectFrom('follows')
        .innerJoin('users', 'users.id', `follows.${other}`)
        .select(['users.id as objectId', 'users.nickname', 'users.avatar'])
        .where(`follows.${side}`, '=', uid)
        .orderBy('follows.time', 'desc')
        .orderBy('users.id')
        .limit(size)
        .offset((page - 1) * size),
    )
  }

  api.get('/user/followees', async ({ query, uid }) =>
    ok(list('follower', uid, query).map((followedSrc) => ({ followedSrc }))),
  )

  api.get('/user/followers', async ({ query, uid }) =>
    ok(list('followed', uid, query).map((ownerSrc) => ({ ownerSrc }))),
  )
}
