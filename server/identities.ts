import { createHmac, timingSafeEqual } from 'node:crypto'
import type { Input } from './input.js'
import { Refusal } from './refusal.js'

type Provider = 'wechat' | PhoneMaker

/** How the app names a user of these and the proof that comes with it. */
const PHONE_MAKERS = {
  apple: { id: 'appleId', proof: 'identityToken' },
  huawei: { id: 'unionId', proof: 'idToken' },
} as const

type PhoneMaker = keyof typeof PHONE_MAKERS

/**
 * Sign-ins of other companies. Only they can say whether a token of theirs is real, and this server
 * calls no one. So it refuses them all, unless IDENTITY_SECRET is set, which is for tests: then the
 * token that proves an id is the hexadecimal HMAC-SHA256 of "provider:id" under that secret, and
 * WeChat's authorisation code is the openid, a colon and that token.
 */
export class Identities {
  constructor(private readonly secret: string) {}

  check(provider: Provider, id: string, token: string): void {
    if (!this.secret) throw new Refusal(403, `this server cannot check a sign-in with ${provider}`)
    const proof = createHmac('sha256', this.secret).update(`${provider}:${id}`).digest('hex')
    const given = Buffer.from(token)
    if (!id || given.length !== proof.length || !timingSafeEqual(given, Buffer.from(proof))) {
      throw new Refusal(403, `the token does not belong to this ${provider} account`)
    }
  }

  /** The id that a request names, once it has proved it. */
  proven(maker: PhoneMaker, body: Input): string {
    const names = PHONE_MAKERS[maker]
    const id = body.text(names.id, 100)
    this.check(maker, id, body.text(names.proof, 5000))
    return id
  }
}
