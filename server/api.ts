import { Readable } from 'node:stream'
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { Envelope } from '@/types/server'
import type { Made } from './answers.js'
import { callerOf, callOf } from './caller.js'
import { refuseManyValues } from './json-body.js'
import { Refusal } from './refusal.js'
import type { Feature, Site } from './site.js'
import { UserTurns } from './turns.js'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Answers without a sign-in too. */
    open?: boolean
    /** Makes or spends something, and so only once: see `Answers`. Tells whether the thing still stands. */
    once?: (made: Made) => boolean
    /** Gets its body as it has arrived, see `Held`, and reads it itself. */
    unread?: boolean
  }
  interface FastifyRequest {
    /** The signed-in user and sign-in; empty on open routes. */
    uid: string
    session: string
  }
}

export const OPEN = { config: { open: true } }
export const ONCE = { config: { once: () => true } }
export const OPEN_ONCE = { config: { ...OPEN.config, ...ONCE.config } }

/** Everybody waits while JSON is read, which takes long for a million brackets. */
export const STRANGERS_BODY = 32 * 1024
const USERS_BODY = 1024 * 1024

export const ok = <T>(data?: T): Envelope<T> => ({ code: 200, data })

/** Whatever goes wrong is answered in the envelope's form, without a word about the inside. */
export function answerError(
  error: FastifyError | Refusal,
  request: FastifyRequest,
  reply: FastifyReply,
): void {
  let status = 500
  if (error instanceof Refusal) status = error.status
  // A path that climbs out of the app's folder.
  else if (error.statusCode === 403) status = 404
  // The framework's own refusals: a body that is malformed, too large or of an unknown type.
  else if (error.statusCode && error.statusCode < 500) status = 400
  if (status === 500) {
    console.error(`[${request.method} ${request.routeOptions.url ?? 'unknown path'}]`, error.stack)
  }
  const msg = status === 500 ? 'the server failed' : error.message
  reply.code(status).send({ code: status, msg })
}

export const notFound = async (): Promise<never> => {
  throw new Refusal(404, 'there is no such path')
}

/** The paths below /api. Every one asks for a sign-in unless it is marked as open. */
export const api =
  (site: Site, features: Feature[]) =>
  async (server: FastifyInstance): Promise<void> => {
    server.addHook('onRoute', (route) => {
      const { open, once } = route.config ?? {}
      if (!open) route.bodyLimit ??= USERS_BODY
      if (once) route.handler = site.answers.once(route.handler.bind(server), once)
    })
    server.decorateRequest('uid', '')
    server.decorateRequest('session', '')
    const checkSignIn = async (request: FastifyRequest): Promise<void> => {
      if (request.routeOptions.config.open) return
      const holder = site.tokens.holder('access', request.headers.authorization)
      if (!holder) throw new Refusal(401, 'sign in first')
      request.uid = holder.uid
      request.session = holder.session
      site.accounts.meet(holder.uid, callerOf(request))
    }
    server.addHook('onRequest', async (request, reply) => {
      await checkSignIn(request)
      await site.traffic.letIn(request.uid, request, reply)
    })

    const parse = server.getDefaultJsonParser('error', 'error')
    const readJson = (request: FastifyRequest, json: Buffer): Promise<unknown> =>
      new Promise((resolve, reject) =>
        parse(request, json.toString(), (error, body) => (error ? reject(error) : resolve(body))),
      )
    server.removeAllContentTypeParsers()
    server.addContentTypeParser('application/json', (_request, body, done) => done(null, body))
    // Everybody waits while a body is read and answered: one after the other, and users take turns.
    const turns = new UserTurns()
    server.addHook('preValidation', async (request, reply) => {
      const { traffic } = site
      const { body } = request
      const held = body instanceof Readable && (await traffic.receive(body, request, reply))
      // Whoever hangs up has no bytes here any more, see `Traffic`: so none may wait on.
      await turns.next(request.uid || callerOf(request), callOf(reply), () => traffic.packing())
      if (!held) return
      request.body = held
      if (request.routeOptions.config.unread) return
      const json = held.read()
      refuseManyValues(json)
      // The app names JSON as the type of every request, those without a body too.
      request.body = json.length > 0 ? await readJson(request, json) : {}
    })
    // A body can take its time, and the sign-in may have ended meanwhile.
    server.addHook('preHandler', checkSignIn)

    server.addHook<unknown>('onSend', async (request, reply, answer) =>
      typeof answer === 'string' ? site.traffic.send(answer, request, reply) : answer,
    )

    for (const feature of features) feature(server, site)
    server.all('/*', OPEN, notFound)
  }
