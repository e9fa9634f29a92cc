import { PassThrough, pipeline } from 'node:stream'
import type { FastifyInstance, FastifyReply } from 'fastify'
import { pictureKindOf } from '@/utils/picture-data'
import { atOnce } from './at-once.js'
import { Refusal } from './refusal.js'
import { passBodies, readQuestion, signedIn } from './relay.js'
import { askOnce, askOutside, type Outside, type OutsideRequest } from './relay-request.js'
import type { Site } from './site.js'
import type { Held } from './traffic.js'

/** A reference picture of 8 MB in Base64, with its prompt. */
const MOST_ASKED = 16 * 1024 * 1024
/** A large PNG in Base64. */
const MOST_ANSWERED = 64 * 1024 * 1024

const MOST_AT_ONCE = 2

/** Proxies give up on a silent answer after a minute. */
const BLANK_MS = 15_000

const ASKS_FOR_PICTURE = /\/images\/(edits|generations)$/

interface Answer {
  status: number
  body: AsyncIterable<Buffer>
}

async function* withEnd(body: AsyncIterable<Buffer>): AsyncGenerator<Buffer> {
  let size = 0
  for await (const piece of body) {
    size += piece.length
    if (size > MOST_ANSWERED) throw new Error('the answer is too large')
    yield piece
  }
}

/** Each of these requests is paid, so it is sent once, and waits as long as its caller does. */
async function draw(url: URL, request: OutsideRequest, services: Outside): Promise<Answer> {
  if (!ASKS_FOR_PICTURE.test(url.pathname)) {
    throw new Refusal(403, 'only pictures can be asked for here')
  }
  return askOnce(url, request, services, {})
}

/** Enough to know a picture by. */
const START_BYTES = 12

async function* onlyPicture(body: AsyncIterable<Buffer>): AsyncGenerator<Buffer> {
  let start = Buffer.alloc(0)
  let isPicture = false
  for await (const piece of body) {
    if (isPicture) {
      yield piece
      continue
    }
    start = Buffer.concat([start, piece])
    if (start.length < START_BYTES) continue
    if (!pictureKindOf(start)) return
    isPicture = true
    yield start
  }
}

/** Hands on nothing but pictures. Storage services name no type, or a wrong one. */
async function fetchPicture(url: URL, request: OutsideRequest, services: Outside): Promise<Answer> {
  const patience = { headers: 60_000, body: 60_000 }
  const { status, body } = await askOutside(url, request, services, patience)
  return { status, body: onlyPicture(body) }
}

/**
 * Begins the answer before there is one: a browser sends a request again whose connection breaks
 * before that. Blanks keep it alive; then come the status, a line break and the body as it arrives, for
 * many of them would fill the memory. Status 0 stands before the reason why there is no answer.
 */
function answerLater(reply: FastifyReply, work: Promise<Answer>): FastifyReply {
  const answer = new PassThrough()
  answer.write(' ')
  const timer = setInterval(() => answer.write(' '), BLANK_MS)
  work
    .finally(() => clearInterval(timer))
    .then(
      ({ status, body }) => {
        answer.write(`${status}\n`)
        // When it breaks off, so does the connection: the browser takes no half for the whole.
        pipeline(withEnd(body), answer, () => {})
      },
      (error: unknown) => {
        answer.end(`0\n${error instanceof Refusal ? error.message : 'the answer broke off'}`)
      },
    )
  // Some proxies would hold the blanks back.
  reply.header('X-Accel-Buffering', 'no').header('Cache-Control', 'no-store')
  return reply.type('application/octet-stream').send(answer)
}

/**
 * Asks services that draw pictures, for the browser: at any public host, because users choose their own.
 * They are given the user's key, so nothing of these requests is logged.
 */
export function imageService(server: FastifyInstance, { outside, tokens, traffic }: Site): void {
  const services: Outside = { ...outside, publicHosts: true }
  const enter = atOnce(MOST_AT_ONCE, 'wait for the other pictures')

  server.register(async (scope) => {
    passBodies(scope, traffic, MOST_ASKED)

    scope.route<{ Body?: Held }>({
      method: ['GET', 'POST'],
      url: '/relay/drawing',
      exposeHeadRoute: false,
      // Nobody else's body is read.
      onRequest: async (request, reply) => {
        const { uid } = signedIn(tokens, request)
        enter(uid, reply)
        await traffic.letIn(uid, request, reply)
      },
      handler: async (request, reply) => {
        const { url, question } = readQuestion(request, reply)
        // Packed, it could not be told to be a picture.
        delete question.headers['accept-encoding']
        const ask = question.method === 'POST' ? draw : fetchPicture
        return answerLater(reply, ask(url, question, services))
      },
    })
  })
}
