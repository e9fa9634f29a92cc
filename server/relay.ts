import { validateHeaderName, validateHeaderValue } from 'node:http'
import { Readable } from 'node:stream'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { callOf } from './caller.js'
import { Input } from './input.js'
import { Refusal } from './refusal.js'
import {
  askOutside,
  type Outside,
  type OutsideAnswer,
  type OutsideRequest,
  type Patience,
} from './relay-request.js'
import type { Site } from './site.js'
import { neverRun } from './static.js'
import type { Holder, Tokens } from './tokens.js'
import type { Held, Traffic } from './traffic.js'

const DAY = 24 * 60 * 60_000
const COOKIE = 'nomra_pictures'

/**
 * An <img> cannot send the access token, and an address is no place for it. So the browser gets a
 * cookie that opens nothing but the pictures of the relay, and ends with the sign-in.
 */
export function openPictures(reply: FastifyReply, tokens: Tokens, holder: Holder): void {
  const token = tokens.issue('picture', holder, 400 * DAY)
  reply.header(
    'Set-Cookie',
    `${COOKIE}=${token}; Path=/relay; Max-Age=${(400 * DAY) / 1000}; HttpOnly; SameSite=Strict`,
  )
}

const pictureToken = ({ headers }: FastifyRequest): string | undefined =>
  new RegExp(`(?:^|; )${COOKIE}=([^;]+)`).exec(headers.cookie ?? '')?.[1]

/** Headers that belong to one connection; the relay's own request sets them. */
const OWN_HEADER =
  /^(host|connection|content-length|accept-encoding|expect|upgrade|te|trailer|transfer-encoding|keep-alive|proxy-.*)$/

/** The browser's own headers that sites look at, under those that the caller asks for. */
function headersFor({ headers }: FastifyRequest, asked: Record<string, unknown> = {}) {
  const sent: Record<string, string> = {}
  for (const name of [
    'accept',
    'accept-encoding',
    'accept-language',
    'content-type',
    'user-agent',
  ]) {
    const value = headers[name]
    if (typeof value === 'string') sent[name] = value
  }
  for (const [key, value] of Object.entries(asked)) {
    const name = key.toLowerCase()
    if (OWN_HEADER.test(name)) continue
    try {
      validateHeaderName(name)
      validateHeaderValue(name, String(value))
    } catch {
      throw new Refusal(400, `${key} is no header that can be sent`)
    }
    sent[name] = String(value)
  }
  return sent
}

function readAddress(text: string): URL {
  if (!URL.canParse(text)) throw new Refusal(400, 'the address is malformed')
  return new URL(text)
}

function readHeaders(text: string): Record<string, unknown> {
  try {
    return { ...JSON.parse(text) }
  } catch {
    throw new Refusal(400, 'X-Relay-Headers must be a JSON object')
  }
}

/** Where the caller wants to ask, and what. */
export function readQuestion(
  request: FastifyRequest<{ Body?: Held }>,
  reply: FastifyReply,
): { url: URL; question: OutsideRequest } {
  const { method, body } = request
  const target = new Input(request.headers)
  return {
    url: readAddress(target.text('x-relay-url', 10_000)),
    question: {
      method,
      headers: headersFor(request, readHeaders(target.text('x-relay-headers', 10_000, '{}'))),
      body,
      signal: callOf(reply),
    },
  }
}

/** Bodies go on as they come, both ways, and none runs as a page of this server. */
export function passBodies(scope: FastifyInstance, traffic: Traffic, bodyLimit: number): void {
  scope.addHook('onRoute', (route) => {
    route.bodyLimit = bodyLimit
  })
  scope.removeAllContentTypeParsers()
  scope.addContentTypeParser('*', (_request, body, done) => done(null, body))
  scope.addHook('preValidation', async (request, reply) => {
    const { body } = request
    if (body instanceof Readable) request.body = await traffic.receive(body, request, reply)
  })
  scope.addHook('onSend', neverRun)
}

export function signedIn(tokens: Tokens, { headers }: FastifyRequest): Holder {
  const holder = tokens.holder('access', headers.authorization)
  if (!holder) throw new Refusal(401, 'sign in first')
  return holder
}

const TOLD_HEADERS = [
  'content-type',
  'content-disposition',
  'last-modified',
  'location',
  'retry-after',
  'set-cookie',
]

/** What a page may not read from an answer, or would act on: as plain data. */
function tellAnswer(reply: FastifyReply, { url, status, headers }: OutsideAnswer): void {
  const told = TOLD_HEADERS.flatMap((name) => {
    const value = headers[name]
    return value === undefined ? [] : [[name, Array.isArray(value) ? value.join(', ') : value]]
  })
  const ascii = JSON.stringify(Object.fromEntries(told)).replace(
    /[^\x20-\x7e]/g,
    (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )
  reply.header('X-Relay-Status', status).header('X-Relay-Url', url.href)
  reply.header('X-Relay-Headers', ascii)
}

/** The body goes on as it comes; its length lets the app show how far a download is. */
function passBody(reply: FastifyReply, { headers, body }: OutsideAnswer): FastifyReply {
  for (const name of ['content-type', 'content-encoding', 'content-length']) {
    const value = headers[name]
    if (value) reply.header(name, value)
  }
  return reply.send(body)
}

/** The caller sets its own, shorter limits; some services work for minutes before they answer. */
const PATIENCE: Patience = { headers: 5 * 60_000, body: 60_000 }
const PICTURE_PATIENCE: Patience = { headers: 8_000, body: 8_000 }

/** Asks outside sites for the browser, which may not. */
export function relay(server: FastifyInstance, { outside, tokens, traffic }: Site): void {
  // With a stand-in the browser asks here for the covers that it would fetch itself.
  const pictures: Outside = { ...outside, anyHost: outside.standIn !== undefined }
  // It draws them, and is no stranger whose drawings might hold scripts.
  const isPicture = outside.standIn ? /^image\// : /^(image\/(?!svg)|application\/octet-stream)/

  server.register(async (scope) => {
    passBodies(scope, traffic, 12 * 1024 * 1024)

    scope.route<{ Body?: Held }>({
      method: ['GET', 'HEAD', 'POST', 'PUT', 'PATCH', 'DELETE'],
      url: '/relay',
      // Nobody else's body is read.
      onRequest: async (request, reply) =>
        traffic.letIn(signedIn(tokens, request).uid, request, reply),
      handler: async (request, reply) => {
        const holder = signedIn(tokens, request)
        if (!tokens.holder('picture', pictureToken(request))) openPictures(reply, tokens, holder)

        const { url, question } = readQuestion(request, reply)
        const answer = await askOutside(url, question, outside, PATIENCE)
        tellAnswer(reply, answer)
        reply.code(answer.status).header('Cache-Control', 'no-store')
        return passBody(reply, answer)
      },
    })

    scope.get('/relay/image', async (request, reply) => {
      if (!tokens.holder('picture', pictureToken(request))) throw new Refusal(401, 'sign in first')
      const query = new Input(request.query)
      const url = readAddress(query.text('url', 5000))
      const referer = query.text('referer', 1000, '')
      const headers = headersFor(request, referer ? { referer } : {})
      const answer = await askOutside(
        url,
        { method: 'GET', headers, signal: callOf(reply) },
        pictures,
        PICTURE_PATIENCE,
      )
      const type = answer.headers['content-type'] ?? ''
      if (answer.status !== 200 || !isPicture.test(type)) {
        answer.body.destroy()
        throw new Refusal(502, 'the outside site gave no picture')
      }
      reply.header('Cache-Control', 'private, max-age=604800')
      return passBody(reply, answer)
    })
  })
}
