import { isIPv6 } from 'node:net'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { Refusal } from './refusal.js'

const MAPPED = /^::ffff:(?=\d+\.)/i

/**
 * Who counts as one caller. With IPv6 everybody has a network of their own, whose addresses are
 * without number. A caller that has hung up has no address any more.
 */
export function callerOf(request: Pick<FastifyRequest, 'ip'>): string {
  const ip = (request.ip ?? '').replace(MAPPED, '')
  if (!isIPv6(ip)) return ip
  const [start = '', end = ''] = ip.split('::')
  const [before, after] = [start, end].map((part) => part.split(':').filter(Boolean))
  const between = Array<string>(8 - before.length - after.length).fill('0')
  return `${[...before, ...between, ...after].slice(0, 4).join(':')}::/64`
}

/** Ends when the caller hangs up. */
export function callOf({ raw }: FastifyReply): AbortSignal {
  const call = new AbortController()
  const end = () => call.abort(new Refusal(499, 'the caller has hung up'))
  if (raw.closed) end()
  else raw.once('close', end)
  return call.signal
}
