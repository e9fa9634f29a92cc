import type { FastifyRequest } from 'fastify'
import { Refusal } from './refusal.js'

const LOOPBACK = /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/
const OWN_NAME = /^(localhost|127\.\d+\.\d+\.\d+|\[::1\])(:\d+)?$/

/**
 * A proxy on this machine passes on requests from elsewhere, and a foreign page in a browser here can
 * send its own, or give its name this machine's address: all of it shows in the headers. A proxy that
 * adds none still speaks the old HTTP/1.0.
 */
const fromThisMachine = ({ socket, headers, raw }: FastifyRequest): boolean =>
  LOOPBACK.test(socket.remoteAddress ?? '') &&
  OWN_NAME.test(headers.host ?? '') &&
  (!headers.origin || headers.origin.endsWith(`//${headers.host}`)) &&
  raw.httpVersion !== '1.0' &&
  !['forwarded', 'via', 'x-forwarded-for', 'x-real-ip'].some((name) => name in headers)

/** For the pages below /dev: they help whoever tries the app out, and would let others into it. */
export async function onThisMachine(request: FastifyRequest): Promise<void> {
  if (!fromThisMachine(request)) {
    throw new Refusal(403, 'this is shown on the machine of the server only')
  }
}
