/*
 * Adds the routes that create accounts and set passwords. A caller proves themselves by a code for
 * their phone or email or, when signed in, by the current password. The routes for existing
 * accounts all end in `changePassword`. Hashing is awaited before the write begins, so what the
 * write relies on is checked inside it.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Envelope } from '@/types/server'
import type { Account } from './accounts.js'
import { OPEN, OPEN_ONCE, ok } from './api.js'
import { callerOf } from './caller.js'
import { WRONG_CODE } from './codes.js'
import { Input } from './input.js'
import { Limiter } from './limiter.js'
import { hashPassword, isPassword } from './passwords.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'

/** The digest of the empty text, which the app sends for an account that has no password yet. */
const NO_PASSWORD = 'e3b0c44298fc1c149afbf4c8996fb92'

/** New accounts, and new passwords for old ones. */
export function registration(api: FastifyInstance, site: Site): void {
  const { accounts, answers, codes, tokens } = site
  // Keyed by account id. Only the route that asks for the current password counts here; those that
  // take a code do not.
  const failures = new Limiter(site.now, 20, 10 * 60_000)

  accounts.onClose((uid, { email, phone }) => {
    failures.clear(uid)
    tokens.endAll(uid)
    for (const address of [email, phone]) if (address) codes.forget(address)
  })

  // `account` must be as it was when the caller was checked: its old hash later shows whether
  // another change came first.
  const changePassword = async (
    request: FastifyRequest,
    account: Account,
    digest: string,
  ): Promise<Envelope> => {
    const password = await hashPassword(digest, callerOf(request))
    // Two requests may both have read hash A. The first stores B; the second then finds B where it
    // expects A and ends with 409.
    return answers.write(request, () => {
      // Whoever has proved themselves by the password of before must not replace a newer one.
      if (accounts.find('id', account.id)?.password !== account.password) {
        throw new Refusal(409, 'the password has just been changed')
      }
      accounts.update(account.id, { password })
      tokens.endAll(account.id, request.session)
      return ok()
    })
  }

  api.get('/user/verifycode', OPEN, async (request) =>
    ok(codes.send(new Input(request.query).phone('phone'), callerOf(request))),
  )

  api.post('/user/register', OPEN_ONCE, async (request) => {
    const body = new Input(request.body)
    const phone = body.phone('phone')
    const nickname = body.text('nickname', 40)
    const digest = body.digest('password')
    // The code comes first: only the owner of a number may learn whether it has an account.
    if (!codes.use(phone, body.text('bizId', 100, ''), body.text('code', 10))) return WRONG_CODE
    const password = await hashPassword(digest, callerOf(request))
    return answers.write(request, () => {
      // Looked up only here, after the hashing: of two registrations for one phone, both could
      // have passed an earlier check.
      if (accounts.find('phone', phone))
        return { code: 204, msg: 'the phone is already registered' }
      accounts.create({ nickname, phone, password })
      return ok()
    })
  })

  api.post('/user/forgot-password', OPEN_ONCE, async (request) => {
    const body = new Input(request.body)
    const phone = body.phone('phone')
    const password = body.digest('password')
    if (!codes.use(phone, body.text('bizId', 100, ''), body.text('code', 10))) return WRONG_CODE
    const account = accounts.find('phone', phone)
    if (!account) return { code: 203, msg: 'the phone is not registered' }
    return changePassword(request, account, password)
  })

  const resetByEmail = async (request: FastifyRequest) => {
    const body = new Input(request.body)
    const email = body.email('email')
    const password = body.digest('new_password')
    const right = codes.use(email, body.text('token', 100, ''), body.text('code', 10))
    const account = right && accounts.find('email', email)
    // A wrong code and an email without an account give the same answer, so it does not tell which
    // of them it was.
    if (!account) throw new Refusal(400, WRONG_CODE.msg)
    return changePassword(request, account, password)
  }
  api.post('/email/reset-password', OPEN_ONCE, resetByEmail)
  api.post('/email/change-password', OPEN_ONCE, resetByEmail)

  api.post('/user/reset-password', async (request) => {
    const body = new Input(request.body)
    const current = body.digest('password')
    const next = body.digest('resetPassword')
    const account = accounts.find('id', request.uid)
    if (!account) throw new Refusal(401, 'sign in first')
    if (failures.isFull(account.id)) throw new Refusal(429, 'too many tries, try again later')
    // Counted before the password is compared, since that waits: requests sent side by side would
    // otherwise all pass `isFull` before one of them had failed.
    failures.count(account.id)
    const caller = callerOf(request)
    const right = account.password
      ? await isPassword(current, account.password, caller)
      : current === NO_PASSWORD
    // Whoever has missed the answer to the first change asks for the same one again.
    if (!right && !(await isPassword(next, account.password, caller)))
      return { code: 201, msg: 'the current password is wrong' }
    // Reached by a repeated request as well: once A has become B, a second "A to B" fails with A
    // but matches with B, and sets B again. Clearing the count keeps earlier mistakes from adding
    // up with later ones.
    failures.clear(account.id)
    return changePassword(request, account, next)
  })
}
