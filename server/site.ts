import type { FastifyInstance } from 'fastify'
import type { Accounts } from './accounts.js'
import type { Answers } from './answers.js'
import type { Codes } from './codes.js'
import type { Database } from './database.js'
import type { Identities } from './identities.js'
import type { QrTickets } from './qr-tickets.js'
import type { Outside } from './relay-request.js'
import type { Space } from './space.js'
import type { Tokens } from './tokens.js'
import type { Traffic } from './traffic.js'

/** What the features work with. */
export interface Site {
  /** Holds the database and whatever files a feature keeps. */
  folder: string
  db: Database
  now: () => number
  tokens: Tokens
  codes: Codes
  accounts: Accounts
  answers: Answers
  identities: Identities
  qrTickets: QrTickets
  space: Space
  traffic: Traffic
  outside: Outside
  /** Stands in the addresses of the pages below /dev. */
  devKey: string
}

/** Adds its tables and its routes; one file for each feature. */
export type Feature = (server: FastifyInstance, site: Site) => void
