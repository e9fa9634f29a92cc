import { createHash, timingSafeEqual } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'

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

const digest = (text: unknown): Buffer => createHash('sha256').update(String(text)).digest()

/**
 * For the pages below /dev: they help whoever tries the app out, and would let others into it. Not
 * everything that passes requests on shows itself, so the addresses hold a key that only the console of
 * the server tells.
 */
export const onThisMachine =
  ({ devKey }: Pick<Site, 'devKey'>) =>
  async (request: FastifyRequest): Promise<void> => {
    if (!fromThisMachine(request)) {
      throw new Refusal(403, 'this is shown on the machine of the server only')
    }
    const { key } = request.query as { key?: unknown }
    if (!timingSafeEqual(digest(key), digest(devKey))) {
      throw new Refusal(
        403,
        'the console of the server names the address of this page, with its key',
      )
    }
  }
