import type { FastifyInstance } from 'fastify'
import type { RemoteConfig } from '@/types/server'
import { version } from '../package.json'

/** The newest version of the app is the one that this server comes with. */
export function remoteConfig(server: FastifyInstance): void {
  const config: RemoteConfig = { version }
  server.get('/config.json', async () => config)
}
