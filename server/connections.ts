import { createServer, type Server, type ServerResponse } from 'node:http'
import type { Socket } from 'node:net'
import type { FastifyServerFactory } from 'fastify'

/**
 * Answers what one connection asks one after the other. An answer that waited behind another one would
 * never hear that its caller has hung up, and thousands of requests could come at a time. Browsers and
 * proxies ask on when they have the answer before, or at most a moment earlier.
 */
export const createHttpServer: FastifyServerFactory = (handler, options): Server => {
  const [keepAliveTimeout, requestTimeout] = [options.keepAliveTimeout, options.requestTimeout].map(
    Number,
  )
  const answers = new WeakMap<Socket, ServerResponse>()
  const waiting = new WeakSet<Socket>()
  const server = createServer({ keepAliveTimeout, requestTimeout }, (request, response) => {
    const { socket } = request
    const answer = () => {
      waiting.delete(socket)
      // The answer before may have been the last one.
      if (socket.destroyed || !response.socket) return
      answers.set(socket, response)
      handler(request, response)
    }
    const before = answers.get(socket)
    if (!before || before.closed) answer()
    else if (waiting.has(socket)) socket.destroy()
    else {
      waiting.add(socket)
      before.once('close', answer)
    }
  })
  // An answer that nobody takes would lie here for ever.
  return server.setTimeout(requestTimeout)
}
