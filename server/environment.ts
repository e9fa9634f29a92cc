import { RELAY_HOSTS } from './relay-hosts.js'

const { env } = process

export const PORT = Number(env.PORT || 8080)
export const HOST = env.HOST || '127.0.0.1'

/** The settings of a server that a person starts. */
export const settings = {
  folder: env.DATA_DIR || '.data',
  /** The life of an access token. */
  tokenMinutes: Number(env.TOKEN_MINUTES) || 120,
  /** Comma-separated, in the form of `RELAY_HOSTS`. */
  relayHosts: env.RELAY_HOSTS?.split(',').map((name) => name.trim()) ?? RELAY_HOSTS,
  /** See `Identities`. */
  identitySecret: env.IDENTITY_SECRET,
}
