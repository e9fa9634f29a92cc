import type { FastifyInstance, FastifyReply } from 'fastify'
import type { TokenGrant } from '@/types/server'
import { lookOf } from '@/utils/plain-name'
import { type Account, AVATAR } from './accounts.js'
import { nameOf } from './answers.js'
import { OPEN, ok } from './api.js'
import { callerOf } from './caller.js'
import { WRONG_CODE } from './codes.js'
import { Input } from './input.js'
import { Limiter } from './limiter.js'
import { isPassword } from './passwords.js'
import { Refusal } from './refusal.js'
import { openPictures } from './relay.js'
import type { Site } from './site.js'
import { readWxInfo } from './wx-info.js'

export function signIn(api: FastifyInstance, site: Site): void {
  const { accounts, codes, db, identities, tokens } = site
  const failures = new Limiter(site.now, 20, 10 * 60_000)
  /** Under whatever names: a common password can be tried on everybody. */
  const guesses = new Limiter(site.now, 50, 10 * 60_000)

  // Not the nickname: that of one can be the end of another's, or look like somebody's address.
  accounts.onClose((_, { email, phone, username }) => {
    for (const name of [email, phone, username]) if (name) failures.clearEnding(` ${name}`)
  })

  /** Namesakes with the same password must not get into each other's account. */
  const provenBy = async (
    digest: string,
    namesakes: Account[],
    caller: string,
    guessed: number,
  ) => {
    const proven: Account[] = []
    for (const account of namesakes.length > 0 ? namesakes : [null]) {
      const right = await isPassword(digest, account?.password ?? null, caller, guessed)
      if (right && account) proven.push(account)
    }
    const [account, ...others] = proven
    // A password that was changed during the check must not open one more sign-in.
    const isStill = account && accounts.find('id', account.id)?.password === account.password
    return isStill && others.length === 0 ? account : undefined
  }

  const enter = (
    reply: FastifyReply,
    account: Account,
    { holder, grant } = tokens.signIn(account.id),
  ): TokenGrant => {
    openPictures(reply, tokens, holder)
    return { ...grant, properties: accounts.properties(account) }
  }

  const renew = (refreshToken: string): TokenGrant => {
    const renewed = tokens.refresh(refreshToken)
    const account = renewed && accounts.find('id', renewed.uid)
    if (!account) throw new Refusal(401, 'sign in again')
    const { uid: _, ...grant } = renewed
    return { ...grant, properties: accounts.properties(account) }
  }

  api.post('/token', OPEN, async (request, reply): Promise<TokenGrant> => {
    const body = new Input(request.body)
    if (body.text('grantType', 20) === 'refresh_token') {
      return renew(body.text('refresh_token', 100))
    }

    const username = body.text('username', 254)
    const password = body.digest('password')
    const caller = callerOf(request)
    const guesser = `${caller} ${lookOf(username)}`
    const isOwner = accounts.isAtHome(username, caller)
    if (failures.isFull(guesser) || (!isOwner && guesses.isFull(caller))) {
      throw new Refusal(429, 'too many tries, try again later')
    }
    const before = isOwner ? 0 : guesses.countOf(caller)
    // Counted before the check, which takes a while: many guesses can come at once.
    failures.count(guesser)
    guesses.count(caller)
    const namesakes = accounts.named(username)
    const account = await provenBy(password, namesakes, caller, before)
    if (!account) throw new Refusal(401, 'the account or the password is wrong')
    // What is right for one of several was a guess at the others' password.
    if (namesakes.length === 1) {
      failures.clear(guesser)
      guesses.uncount(caller)
    }
    return enter(reply, account)
  })

  api.post('/email/code', OPEN, async (request) => ({
    token: codes.send(new Input(request.body).email('email'), callerOf(request)),
  }))

  api.post('/email/token', OPEN, async (request, reply) => {
    const body = new Input(request.body)
    const email = body.email('email')
    const name = nameOf(request)
    const begun = name ? tokens.signInAgain(name) : undefined
    const known = begun && accounts.find('id', begun.holder.uid)
    if (known) return enter(reply, known, begun)
    const proof = [body.text('token', 100), body.text('code', 6)] as const
    // The code must not be spent without the sign-in that the same request finds again.
    const entered = db.write(() => {
      if (!codes.use(email, ...proof)) return undefined
      const account = accounts.find('email', email) ?? accounts.create({ email })
      return { account, signedIn: tokens.signIn(account.id, name) }
    })
    if (!entered) throw new Refusal(400, WRONG_CODE.msg)
    return enter(reply, entered.account, entered.signedIn)
  })

  // The e-mail address in these requests is only claimed. It is not stored: whoever really owns it
  // would later sign in to a stranger's account with it.
  for (const maker of ['apple', 'huawei'] as const) {
    api.post(`/${maker}/token`, OPEN, async (request, reply) => {
      const body = new Input(request.body)
      const id = identities.proven(maker, body)
      const nickname = body.text('nickname', 200, '')
      const account = accounts.find(`${maker}_id`, id)
      return enter(reply, account ?? accounts.create({ [`${maker}_id`]: id, nickname }))
    })
  }

  api.get('/wx/auth', OPEN, async (request) => {
    const [openid = '', token = ''] = new Input(request.query).text('code', 500).split(':')
    identities.check('wechat', openid, token)
    return ok(JSON.stringify({ access_token: token, openid }))
  })

  api.post('/wx/token', OPEN, async (request, reply) => {
    const body = new Input(request.body)
    const wxInfo = readWxInfo(body.object('wxInfo'))
    identities.check('wechat', wxInfo.openId, body.text('access_token', 500))
    const account = accounts.find('wechat_id', wxInfo.openId)
    return enter(
      reply,
      account ??
        accounts.create({
          wechat_id: wxInfo.openId,
          wx_info: JSON.stringify(wxInfo),
          username: body.text('username', 20, ''),
          nickname: body.text('nickname', 200, ''),
          avatar: AVATAR.test(wxInfo.headimgurl) ? wxInfo.headimgurl : '',
        }),
    )
  })

  api.get('/logout', async (request) => {
    tokens.endSession(request.session)
    return ok()
  })

  api.get('/deactivate', async (request) => {
    await accounts.close(request.uid)
    return ok()
  })
}
