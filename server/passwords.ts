import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const runScrypt = promisify<string, Buffer, number, Buffer>(scrypt)

interface Job {
  caller: string
  turn: number
  run: () => Promise<void>
}

const waiting: Job[] = []
const running = new Set<Job>()
/** The files need the other half of the threads. */
const AT_ONCE = 2
let started = 0

function startNext(): void {
  const job = running.size < AT_ONCE && waiting.shift()
  if (!job) return
  started++
  running.add(job)
  void job.run().then(() => {
    running.delete(job)
    startNext()
  })
}

/**
 * Files must not wait for many guesses, with which they share a few threads. Nor must people: whoever
 * has guessed much or asks for much at once lets others go first, but not for ever.
 */
function derive(digest: string, salt: Buffer, caller: string, guesses = 0): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const own = [...running, ...waiting].filter((job) => job.caller === caller).length
    const turn = started + own + guesses
    const run = () => runScrypt(digest, salt, 32).then(resolve, reject)
    const later = waiting.findIndex((job) => job.turn > turn)
    waiting.splice(later < 0 ? waiting.length : later, 0, { caller, turn, run })
    startNext()
  })
}

/** The salt and the hash, as stored. */
export async function hashPassword(digest: string, caller: string): Promise<string> {
  const salt = randomBytes(16)
  const hash = await derive(digest, salt, caller)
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
  caller: string,
  guesses = 0,
): Promise<boolean> {
  const [salt = '', hash = ''] = (stored ?? NOBODY).split(':')
  const given = await derive(digest, Buffer.from(salt, 'hex'), caller, guesses)
  return timingSafeEqual(given, Buffer.from(hash, 'hex')) && stored !== null
}
