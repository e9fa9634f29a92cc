import type { FastifyInstance } from 'fastify'
import { ONCE, ok } from './api.js'
import { WRONG_CODE } from './codes.js'
import { Input } from './input.js'
import type { Site } from './site.js'
import { readWxInfo } from './wx-info.js'

const TAKEN = { code: 409, msg: 'it already belongs to another account' }

/** Further ways to sign in to an account that exists. */
export function bindings(
  api: FastifyInstance,
  { accounts, answers, codes, identities }: Site,
): void {
  type Key = 'email' | 'phone' | 'apple_id' | 'huawei_id' | 'wechat_id'

  /** False when the value belongs to another account. */
  const bind = (uid: string, key: Key, value: string, more = {}): boolean => {
    const holder = accounts.find(key, value)
    if (holder && holder.id !== uid) return false
    accounts.update(uid, { [key]: value, ...more })
    return true
  }

  api.get('/user/bind_phone', ONCE, async (request) => {
    const query = new Input(request.query)
    const phone = query.phone('phone')
    const proof = [query.text('bizId', 100, ''), query.text('code', 10)] as const
    return answers.write(request, () => {
      if (!codes.use(phone, ...proof)) return WRONG_CODE
      return bind(request.uid, 'phone', phone) ? ok({ phone }) : TAKEN
    })
  })

  api.post('/email/bind', ONCE, async (request, reply) => {
    const body = new Input(request.body)
    const email = body.email('email')
    const proof = [body.text('token', 100, ''), body.text('code', 10)] as const
    return answers.write(request, () => {
      const isRight = codes.use(email, ...proof)
      if (isRight && bind(request.uid, 'email', email)) return ok()
      reply.code(isRight ? 409 : 400)
      return { error: isRight ? 'email already bound to another account' : WRONG_CODE.msg }
    })
  })

  api.post('/user/save_wx', async (request) => {
    const body = new Input(request.body)
    const wxInfo = readWxInfo(body)
    identities.check('wechat', wxInfo.openId, body.text('access_token', 500))
    const bound = bind(request.uid, 'wechat_id', wxInfo.openId, {
      wx_info: JSON.stringify(wxInfo),
    })
    return bound ? ok() : TAKEN
  })

  for (const maker of ['apple', 'huawei'] as const) {
    api.post(`/user/save_${maker}`, async (request) => {
      const id = identities.proven(maker, new Input(request.body))
      return bind(request.uid, `${maker}_id`, id) ? ok() : TAKEN
    })
  }
}
