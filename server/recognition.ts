import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { ok } from './api.js'
import { atOnce } from './at-once.js'
import { callOf } from './caller.js'
import { Input } from './input.js'
import { readTicket } from './movie-ticket.js'
import { Reader } from './reader.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'
import { readOwnObject } from './storage.js'

/** A photo of 12 MB, in Base64. */
const PHOTO_BODY = 16 * 1024 * 1024

/** Pictures of one user that are here at a time. */
const MOST_AT_ONCE = 3

/** The address under which the app stored a ticket's photo, on whatever host. */
const TICKET = /\/(ticket\/[\w.-]{1,200})$/

/** What is printed in pictures. */
export function recognition(api: FastifyInstance, site: Site): void {
  const reader = new Reader()
  api.addHook('onClose', () => reader.close())

  const enter = atOnce(MOST_AT_ONCE, 'wait for the other pictures')
  const admit = async ({ uid }: FastifyRequest, reply: FastifyReply) => enter(uid, reply)

  api.register(async (scope) => {
    const parse = scope.getDefaultJsonParser('error', 'error')
    scope.removeContentTypeParser('application/json')
    // Everybody waits while JSON is read, for seconds if so much of it is brackets. So the photo is cut
    // out, and only its frame is read.
    scope.addContentTypeParser<string>(
      'application/json',
      { parseAs: 'string' },
      (request, body, done) => {
        const start = body.indexOf('"', body.indexOf(':')) + 1
        const end = Math.max(body.lastIndexOf('"'), start)
        const frame = body.slice(0, start) + body.slice(end)
        if (frame.length > 100) return done(new Refusal(400, 'only an image is expected'))
        parse(request, frame, (error, fields) =>
          done(error, { frame: fields, photo: body.slice(start, end) }),
        )
      },
    )

    scope.post<{ Body?: { frame: unknown; photo: string } }>(
      '/recognition/text',
      { bodyLimit: PHOTO_BODY, onRequest: admit },
      async ({ uid, body }, reply) => {
        new Input(body?.frame).text('image', 0)
        const picture = Buffer.from(body?.photo ?? '', 'base64')
        return ok(await reader.read(uid, picture, 'page', callOf(reply)))
      },
    )
  })

  api.post('/recognition/movie-ticket', { onRequest: admit }, async ({ uid, body }, reply) => {
    const call = callOf(reply)
    const address = new Input(body).matching('image_url', 1000, TICKET, 'the address of a ticket')
    const picture = await readOwnObject(site, uid, TICKET.exec(address)?.[1] ?? '')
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
