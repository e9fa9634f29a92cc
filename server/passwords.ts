import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const runScrypt = promisify<string, Buffer, number, Buffer>(scrypt)
let last: Promise<unknown> = Promise.resolve()

/** One at a time: it shares its few threads with the files, which must not wait for many guesses. */
function derive(digest: string, salt: Buffer): Promise<Buffer> {
  const run = () => runScrypt(digest, salt, 32)
  const hash = last.then(run, run)
  last = hash
  return hash
}

/** The salt and the hash, as stored. */
export async function hashPassword(digest: string): Promise<string> {
  const salt = randomBytes(16)
  const hash = await derive(digest, salt)
  return `${salt.toString('hex')}:${hash.toString('hex')}`
}

const NOBODY = `${'0'.repeat(32)}:${'0'.repeat(64)}`

/** Takes as long for an account without a password, or for none, as for a wrong one. */
export async function isPassword(digest: string, stored: string | null): Promise<boolean> {
  const [salt = '', hash = ''] = (stored ?? NOBODY).split(':')
  const given = await derive(digest, Buffer.from(salt, 'hex'))
  return timingSafeEqual(given, Buffer.from(hash, 'hex')) && stored !== null
}
