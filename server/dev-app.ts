import { type IncomingMessage, request, type ServerResponse } from 'node:http'
import { connect } from 'node:net'
import type { FastifyInstance } from 'fastify'
import { ISOLATED, withRelayedPictures } from './static.js'

/**
 * The app from the tool that rebuilds it while it is written. One address for the app and its
 * server, as everywhere else: the browser sends cookies and asks for no permission.
 */
export async function forwardApp(
  server: FastifyInstance,
  { port, standIn }: { port: number; standIn?: string },
): Promise<void> {
  const forward = (incoming: IncomingMessage, response: ServerResponse): void => {
    const { method, url: path, headers } = incoming
    const outgoing = request({ port, method, path, headers }, (answer) => {
      response.writeHead(answer.statusCode ?? 502, { ...answer.headers, ...ISOLATED })
      answer.pipe(response)
    })
    outgoing.on('error', () => response.writeHead(502).end('the app is not ready yet'))
    incoming.pipe(outgoing)
  }

  if (standIn) {
    server.get('/', async (_request, reply) => {
      const page = await fetch(`http://localhost:${port}/`)
      reply.type('text/html; charset=utf-8').headers(ISOLATED)
      return withRelayedPictures(await page.text())
    })
  }
  server.removeAllContentTypeParsers()
  server.addContentTypeParser('*', (_request, payload, done) => done(null, payload))
  server.all('/*', (incoming, reply) => {
    reply.hijack()
    forward(incoming.raw, reply.raw)
  })

  server.server.on('upgrade', (incoming, socket, head) => {
    const outgoing = connect({ port }, () => {
      const { rawHeaders } = incoming
      const lines = rawHeaders.map((text, index) => text + (index % 2 ? '\r\n' : ': ')).join('')
      outgoing.write(`${incoming.method} ${incoming.url} HTTP/1.1\r\n${lines}\r\n`)
      outgoing.write(head)
      socket.pipe(outgoing).pipe(socket)
    })
    outgoing.on('error', () => socket.destroy())
    socket.on('error', () => outgoing.destroy())
  })
}
