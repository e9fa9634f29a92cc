import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const runScrypt = promisify<string, Buffer, number, Buffer>(scrypt)
const waiting: { guesses: number; start: () => Promise<void> }[] = []
/** The files need the other half of the threads. */
const AT_ONCE = 2
let running = 0

async function work(): Promise<void> {
  running++
  for (let next = waiting.shift(); next; next = waiting.shift()) await next.start()
  running--
}

/**
 * Files must not wait for many guesses, with which they share a few threads. Nor must people: whoever
 * has guessed least goes first.
 */
function derive(digest: string, salt: Buffer, guesses = 0): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const start = () => runScrypt(digest, salt, 32).then(resolve, reject)
    const later = waiting.findIndex((other) => other.guesses > guesses)
    waiting.splice(later < 0 ? waiting.length : later, 0, { guesses, start })
    if (running < AT_ONCE) void work()
  })
}

/** The salt and the hash, as stored. */
export async function hashPassword(digest: string): Promise<string> {
  const salt = randomBytes(16)
  const hash = await derive(digest, salt)
  return `${salt.toString('hex')}:${hash.toString('hex')}`
}

const NOBODY = `${'0'.repeat(32)}:${'0'.repeat(64)}`

/**
 * Takes as long for an account without a password, or for none, as for a wrong one. `guesses` is how
 * often the caller has been wrong lately.
 */
export async function isPassword(
  digest: string,
  stored: string | null,
  guesses = 0,
): Promise<boolean> {
  const [salt = '', hash = ''] = (stored ?? NOBODY).split(':')
  const given = await derive(digest, Buffer.from(salt, 'hex'), guesses)
  return timingSafeEqual(given, Buffer.from(hash, 'hex')) && stored !== null
}
