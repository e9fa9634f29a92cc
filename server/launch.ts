import type { IncomingMessage } from 'node:http'
import type { FastifyInstance } from 'fastify'
import type { Outside } from '../outside/server.js'
import { HOST, PORT, settings } from './environment.js'
import { createServer, type ServerOptions } from './server.js'
import type { Feature } from './site.js'

/** What stands in for the world around the server. */
interface StandIn extends Outside {
  /** Fills a new server with made-up people. */
  moveIn?: Feature
  /** Tells whoever has started the server what there is to try. */
  guide: () => string
}

/**
 * Sites and people of our own making, for trials and tests without the internet. The settings of the
 * build then hold the keys to the sites.
 */
export async function startStandIn(): Promise<StandIn | undefined> {
  if (process.env.OUTSIDE !== 'stand-in') return undefined
  const { startOutside } = await import('../outside/server.js')
  const outside = await startOutside()
  const { toImport } = await import('../outside/member/guide.js')
  const things = `Things to scan are at ${outside.address}/scan\n${toImport(outside.address)}`
  if (process.env.PEOPLE === 'none') return { ...outside, guide: () => things }
  const { moveIn, guide } = await import('../outside/people/move-in.js')
  return { ...outside, moveIn, guide: () => `${guide()}\n${things}` }
}

async function listen(server: FastifyInstance): Promise<string> {
  try {
    return await server.listen({ port: PORT, host: HOST })
  } catch (error) {
    if (!(error instanceof Error && 'code' in error && error.code === 'EADDRINUSE')) throw error
    throw new Error(`port ${PORT} is in use. Choose another one with PORT=${PORT + 10}`)
  }
}

/** Everything seems to work, until the first who mistypes a password has kept out all others. */
function tellOfProxy({ server }: FastifyInstance): void {
  server.on('request', function look({ headers }: IncomingMessage) {
    if (!headers['x-forwarded-for']) return
    server.off('request', look)
    console.warn(
      'Does a proxy of yours stand in front? Name its address in TRUST_PROXY, or all who come through it count as one.',
    )
  })
}

/** Whoever ends `npm start` ends only the shell that npm has put in between. */
function endWithShell(): void {
  if (!process.env.npm_lifecycle_event) return
  const shell = process.ppid
  const timer = setInterval(() => {
    if (process.ppid === shell) return
    clearInterval(timer)
    process.kill(process.pid, 'SIGTERM')
  }, 500)
}

/** Starts the server as a person sets it, and answers its address. */
export async function launch(options: Partial<ServerOptions>, outside?: StandIn): Promise<string> {
  const server = await createServer({
    ...settings,
    ...options,
    standIn: outside?.address,
    more: outside?.moveIn,
  })
  if (!settings.trustProxy) tellOfProxy(server)
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, async () => {
      // Whoever asks twice does not want to wait.
      process.once(signal, () => process.exit(1))
      await server.close()
      await outside?.stop()
      process.exit(0)
    })
  }
  endWithShell()
  // Before any build: a port that is in use is told at once.
  return listen(server)
}

/** The last words of a start, the app's address at their end. */
export function welcome(address: string, guide?: () => string): void {
  const key = encodeURIComponent(settings.devKey)
  if (guide) console.log(guide())
  console.log(`Codes that a real server would send: ${address}/dev/outbox?key=${key}`)
  console.log(`A device that your phone can sign in: ${address}/dev/qr-sign-in?key=${key}`)
  console.log(`Nomra is at ${address}`)
}

export function giveUp(error: unknown): never {
  console.error(`Nomra cannot start: ${error instanceof Error ? error.message : error}`)
  process.exit(1)
}
