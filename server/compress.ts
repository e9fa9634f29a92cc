import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { FastifyReply, FastifyRequest } from 'fastify'

const pack = promisify(gzip)

/** Below that the way takes as long as before. */
const WORTH_IT = 4096

/** Works and notes shrink to a quarter, on another thread. */
export async function compress(
  { headers }: FastifyRequest,
  reply: FastifyReply,
  answer: string,
): Promise<string | Buffer> {
  const takesIt = /\bgzip\b/.test(String(headers['accept-encoding']))
  if (!takesIt || answer.length < WORTH_IT) return answer
  const packed = await pack(answer, { level: 1, chunkSize: 64 * 1024 })
  reply.header('Content-Encoding', 'gzip').header('Vary', 'Accept-Encoding')
  reply.removeHeader('Content-Length')
  return packed
}
