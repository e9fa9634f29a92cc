import { PassThrough, type Readable } from 'node:stream'
import type { FastifyInstance, FastifyReply } from 'fastify'
import { pictureKindOf } from '@/utils/picture-data'
import { atOnce } from './at-once.js'
import { Refusal } from './refusal.js'
import { passBodies, readQuestion, signedIn } from './relay.js'
import { askOnce, askOutside, type Outside, type OutsideRequest } from './relay-request.js'
import type { Site } from './site.js'

/** A reference picture of 8 MB in Base64, with its prompt. */
const MOST_ASKED = 16 * 1024 * 1024
/** A large PNG in Base64. */
const MOST_ANSWERED = 64 * 1024 * 1024

const MOST_AT_ONCE = 2

/** Proxies give up on a silent answer after a minute. */
const BLANK_MS = 15_000

const ASKS_FOR_PICTURE = /\/images\/(edits|generations)$/

async function readWhole(body: Readable): Promise<Buffer> {
  const pieces: Buffer[] = []
  let size = 0
  for await (const piece of body) {
    size += piece.length
    if (size > MOST_ANSWERED) throw new Refusal(502, 'the answer is too large')
    pieces.push(piece)
  }
  return Buffer.concat(pieces)
}

interface Answer {
  status: number
  body: Buffer
}

/** Each of these requests is paid, so it is sent once, and waits as long as its caller does. */
async function draw(url: URL, request: OutsideRequest, services: Outside): Promise<Answer> {
  if (!ASKS_FOR_PICTURE.test(url.pathname)) {
    throw new Refusal(403, 'only pictures can be asked for here')
  }
  const { status, body } = await askOnce(url, request, services, {})
  return { status, body: await readWhole(body) }
}

/** Hands on nothing but pictures. Storage services name no type, or a wrong one. */
async function fetchPicture(url: URL, request: OutsideRequest, services: Outside): Promise<Answer> {
  const patience = { headers: 60_000, body: 60_000 }
  const { status, body } = await askOutside(url, request, services, patience)
  const bytes = await readWhole(body)
  return { status, body: pictureKindOf(bytes) ? bytes : Buffer.alloc(0) }
}

/**
 * Begins the answer before there is one: a browser sends a request again whose connection breaks
 * before that. Blanks keep it alive; then come the status, a line break and the body. Status 0 stands
 * before the reason why there is no answer.
 */
function answerLater(reply: FastifyReply, work: Promise<Answer>): FastifyReply {
  const answer = new PassThrough()
  answer.write(' ')
  const timer = setInterval(() => answer.write(' '), BLANK_MS)
  work
    .catch((error: unknown): Answer => {
      const reason = error instanceof Refusal ? error.message : 'the answer broke off'
      return { status: 0, body: Buffer.from(reason) }
    })
    .then(({ status, body }) => {
      clearInterval(timer)
      answer.write(`${status}\n`)
      answer.end(body)
    })
  // Some proxies would hold the blanks back.
  reply.header('X-Accel-Buffering', 'no').header('Cache-Control', 'no-store')
  return reply.type('application/octet-stream').send(answer)
}

/**
 * Asks services that draw pictures, for the browser: at any public host, because users choose their own.
 * They are given the user's key, so nothing of these requests is logged.
 */
export function imageService(server: FastifyInstance, { outside, tokens }: Site): void {
  const services: Outside = { ...outside, publicHosts: true }
  const enter = atOnce(MOST_AT_ONCE, 'wait for the other pictures')

  server.register(async (scope) => {
    passBodies(scope, MOST_ASKED)

    scope.route({
      method: ['GET', 'POST'],
      url: '/relay/drawing',
      exposeHeadRoute: false,
      // Nobody else's body is read.
      onRequest: async (request, reply) => enter(signedIn(tokens, request).uid, reply),
      handler: async (request, reply) => {
        const { url, question } = readQuestion(request, reply)
        // The answer is read here.
        delete question.headers['accept-encoding']
        const ask = question.method === 'POST' ? draw : fetchPicture
        return answerLater(reply, ask(url, question, services))
      },
    })
  })
}
