import { createServer, type Server } from 'node:http'
import type { Socket } from 'node:net'
import type { FastifyServerFactory } from 'fastify'

/** Browsers and proxies ask for the next thing on a connection when they have the one before. */
const MOST_UNANSWERED = 10

/** Ends connections that ask on and on: a single one could bring thousands of requests at a time. */
export const createHttpServer: FastifyServerFactory = (handler, options): Server => {
  const [keepAliveTimeout, requestTimeout] = [options.keepAliveTimeout, options.requestTimeout].map(
    Number,
  )
  const unanswered = new WeakMap<Socket, number>()
  return createServer({ keepAliveTimeout, requestTimeout }, (request, response) => {
    const { socket } = request
    const others = unanswered.get(socket) ?? 0
    // What had arrived by then still comes here.
    if (socket.destroyed) return
    if (others >= MOST_UNANSWERED) {
      socket.destroy()
      return
    }
    unanswered.set(socket, others + 1)
    response.once('close', () => unanswered.set(socket, (unanswered.get(socket) ?? 1) - 1))
    handler(request, response)
  })
}
