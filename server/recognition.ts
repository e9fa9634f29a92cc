import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { ok } from './api.js'
import { atOnce } from './at-once.js'
import { callOf } from './caller.js'
import { Input } from './input.js'
import { readTicket } from './movie-ticket.js'
import { Reader } from './reader.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'
import { ownObject } from './storage.js'
import type { Held } from './traffic.js'

/** A photo of 12 MB, in Base64. */
const PHOTO_BODY = 16 * 1024 * 1024

/** Pictures of one user that are here at a time. */
const MOST_AT_ONCE = 3

/** The address under which the app stored a ticket's photo, on whatever host. */
const TICKET = /\/(ticket\/[\w.-]{1,200})$/

const FRAME = /^\s*\{\s*"image"\s*:\s*""\s*\}\s*$/

/**
 * Everybody waits while JSON is read, for seconds if so much of it is brackets. So the photo is cut out, and
 * only its frame is read.
 */
function photoIn(body?: Held): Buffer {
  const json = body?.read() ?? Buffer.alloc(0)
  const start = json.indexOf('"', json.indexOf(':')) + 1
  const end = Math.max(json.lastIndexOf('"'), start)
  const frame = [json.subarray(0, start), json.subarray(end)]
  const isShort = frame.every(({ length }) => length < 100)
  if (!isShort || !FRAME.test(frame.join(''))) throw new Refusal(400, 'only an image is expected')
  return Buffer.from(json.toString('latin1', start, end), 'base64')
}

/** What is printed in pictures. */
export function recognition(api: FastifyInstance, site: Site): void {
  const reader = new Reader()
  api.addHook('onClose', () => reader.close())

  const enter = atOnce(MOST_AT_ONCE, 'wait for the other pictures')
  const admit = async ({ uid }: FastifyRequest, reply: FastifyReply) => enter(uid, reply)

  api.post<{ Body?: Held }>(
    '/recognition/text',
    { bodyLimit: PHOTO_BODY, onRequest: admit, config: { unread: true } },
    async ({ uid, body }, reply) =>
      ok(await reader.read(uid, () => photoIn(body), 'page', callOf(reply))),
  )

  api.post('/recognition/movie-ticket', { onRequest: admit }, async ({ uid, body }, reply) => {
    const call = callOf(reply)
    const address = new Input(body).matching('image_url', 1000, TICKET, 'the address of a ticket')
    const picture = ownObject(site, uid, TICKET.exec(address)?.[1] ?? '')
    try {
      const lines = await reader.read(uid, picture, 'scattered', call)
      const ticket = readTicket(lines, site.now())
      if (ticket) return ok(ticket)
    } catch (error) {
      // The photo stays as it is, so trying again is of no use: the user writes the ticket by hand.
      if (!(error instanceof Refusal)) throw error
    }
    return { code: 422, msg: 'this was not recognised as a ticket' }
  })
}
