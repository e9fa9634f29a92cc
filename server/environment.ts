import { randomBytes } from 'node:crypto'
import type { ServerOptions } from './server.js'

const { env } = process

const list = (text: string | undefined): string[] | undefined =>
  text
    ?.split(',')
    .map((name) => name.trim())
    .filter(Boolean)

export const PORT = Number(env.PORT || 8080)
export const HOST = env.HOST || '127.0.0.1'

/** The settings of a server that a person starts. */
export const settings = {
  folder: env.DATA_DIR || '.data',
  tokenMinutes: Number(env.TOKEN_MINUTES) || undefined,
  /** Comma-separated, in the form of `RELAY_HOSTS`. */
  relayHosts: list(env.RELAY_HOSTS),
  accountSpace: Number(env.ACCOUNT_GB) || undefined,
  trustProxy: list(env.TRUST_PROXY),
  identitySecret: env.IDENTITY_SECRET,
  devKey: env.DEV_KEY || randomBytes(12).toString('hex'),
} satisfies ServerOptions
