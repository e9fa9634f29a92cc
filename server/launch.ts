import type { FastifyInstance } from 'fastify'
import type { Outside } from '../outside/server.js'
import { HOST, PORT, settings } from './environment.js'
import { createServer, type ServerOptions } from './server.js'

/**
 * Sites of our own making, for trials and tests without the internet. The settings of the build then
 * hold the keys to them.
 */
export async function startStandIn(): Promise<Outside | undefined> {
  if (process.env.OUTSIDE !== 'stand-in') return undefined
  const { startOutside } = await import('../outside/server.js')
  return startOutside()
}

async function listen(server: FastifyInstance): Promise<string> {
  try {
    return await server.listen({ port: PORT, host: HOST })
  } catch (error) {
    if (!(error instanceof Error && 'code' in error && error.code === 'EADDRINUSE')) throw error
    throw new Error(`port ${PORT} is in use. Choose another one with PORT=${PORT + 10}`)
  }
}

/** Starts the server as a person sets it, and answers its address. */
export async function launch(options: Partial<ServerOptions>, outside?: Outside): Promise<string> {
  const server = await createServer({ ...settings, ...options, standIn: outside?.address })
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, async () => {
      // Whoever asks twice does not want to wait.
      process.once(signal, () => process.exit(1))
      await server.close()
      await outside?.stop()
      process.exit(0)
    })
  }
  // Before any build: a port that is in use is told at once.
  return listen(server)
}

export function giveUp(error: unknown): never {
  console.error(`Nomra cannot start: ${error instanceof Error ? error.message : error}`)
  process.exit(1)
}
