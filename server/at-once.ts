import type { FastifyReply } from 'fastify'
import { callOf } from './caller.js'
import { Refusal } from './refusal.js'

/**
 * Lets each user have so many requests here at a time. Ask it before a body arrives: those that wait
 * fill the memory.
 */
export function atOnce(most: number, reason: string) {
  const here = new Map<string, number>()
  return (uid: string, reply: FastifyReply): void => {
    const call = callOf(reply)
    // It may have ended on its way here, and would never be taken off again.
    call.throwIfAborted()
    const others = here.get(uid) ?? 0
    if (others >= most) throw new Refusal(429, reason)
    here.set(uid, others + 1)
    call.addEventListener('abort', () => {
      const rest = (here.get(uid) ?? 0) - 1
      if (rest > 0) here.set(uid, rest)
      else here.delete(uid)
    })
  }
}
