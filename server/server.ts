import Fastify, { type FastifyInstance } from 'fastify'
import { serveApp } from './static.js'

export async function createServer(): Promise<FastifyInstance> {
  const server = Fastify()
  await serveApp(server)
  return server
}
