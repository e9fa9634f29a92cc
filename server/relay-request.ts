import { lookup } from 'node:dns'
import { type IncomingHttpHeaders, request as requestHttp } from 'node:http'
import { request as requestHttps } from 'node:https'
import { BlockList, isIP, type LookupFunction } from 'node:net'
import { Refusal } from './refusal.js'

const TIME_LIMIT = 30_000
const SIZE_LIMIT = 12 * 1024 * 1024
const REDIRECTS = 5

const inside = new BlockList()
for (const [net, bits] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['224.0.0.0', 3],
] as const) {
  inside.addSubnet(net, bits, 'ipv4')
}
for (const [net, bits] of [
  ['::', 96],
  ['64:ff9b::', 32],
  ['fc00::', 7],
  ['fe80::', 10],
  ['ff00::', 8],
] as const) {
  inside.addSubnet(net, bits, 'ipv6')
}

const isInside = (address: string): boolean =>
  inside.check(address, isIP(address) === 6 ? 'ipv6' : 'ipv4')

/** Looks a name up and uses exactly what was found, so that no second answer can lead inside. */
const lookupOutside: LookupFunction = (hostname, options, callback) => {
  lookup(hostname, { ...options, all: true }, (error, addresses) => {
    const outside = error ? [] : addresses.filter(({ address }) => !isInside(address))
    const [first] = outside
    if (!first) callback(error ?? new Refusal(403, 'the relay asks no private address'), '')
    else if (options.all) callback(null, outside)
    else callback(null, first.address, first.family)
  })
}

const bareHost = ({ hostname }: URL): string => hostname.replace(/^\[|\]$/g, '')

const port = (url: URL): string => url.port || (url.protocol === 'https:' ? '443' : '80')

const isExact = (url: URL, hosts: string[]): boolean =>
  hosts.includes(`${url.hostname}:${port(url)}`)

function isServed(url: URL, hosts: string[]): boolean {
  if (!/^https?:$/.test(url.protocol) || url.username || url.password) return false
  if (isExact(url, hosts)) return true
  if (url.port || (isIP(bareHost(url)) && isInside(bareHost(url)))) return false
  return hosts.some((host) =>
    host.startsWith('*.') ? url.hostname.endsWith(host.slice(1)) : url.hostname === host,
  )
}

interface OutsideRequest {
  method: string
  headers: Record<string, string>
  body?: Buffer
}

export interface OutsideAnswer {
  status: number
  headers: IncomingHttpHeaders
  body: Buffer
}

function send(
  url: URL,
  { method, headers, body }: OutsideRequest,
  hosts: string[],
  signal: AbortSignal,
): Promise<OutsideAnswer> {
  const request = url.protocol === 'https:' ? requestHttps : requestHttp
  return new Promise((resolve, reject) => {
    const outgoing = request(
      {
        hostname: bareHost(url),
        port: port(url),
        path: url.pathname + url.search,
        method,
        headers: { ...headers, ...(body && { 'content-length': String(body.length) }) },
        lookup: isExact(url, hosts) ? undefined : lookupOutside,
        signal,
      },
      (incoming) => {
        const chunks: Buffer[] = []
        let size = 0
        incoming.on('data', (chunk: Buffer) => {
          size += chunk.length
          if (size > SIZE_LIMIT) incoming.destroy(new Refusal(502, 'the answer is too large'))
          else chunks.push(chunk)
        })
        incoming.on('error', reject)
        incoming.on('end', () => {
          const { statusCode: status = 0, headers } = incoming
          // Some sites make up numbers that no answer may carry.
          if (status > 599) reject(new Refusal(502, `the outside site answered ${status}`))
          else resolve({ status, headers, body: Buffer.concat(chunks) })
        })
      },
    )
    outgoing.on('error', reject)
    outgoing.end(body)
  })
}

/** Where the answer sends the caller, as far as the relay follows: on the same host only. */
function nextAddress({ status, headers }: OutsideAnswer, url: URL): URL | undefined {
  const moved = [301, 302, 303, 307, 308].includes(status) && headers.location
  const next = moved ? new URL(moved, url) : undefined
  return next?.hostname === url.hostname ? next : undefined
}

/** Asks one of the named hosts. */
export async function askOutside(
  url: URL,
  request: OutsideRequest,
  hosts: string[],
): Promise<OutsideAnswer> {
  if (!isServed(url, hosts)) throw new Refusal(403, 'the relay does not serve this address')
  const signal = AbortSignal.timeout(TIME_LIMIT)
  try {
    let answer = await send(url, request, hosts, signal)
    for (let hop = 0; hop < REDIRECTS; hop++) {
      const next = nextAddress(answer, url)
      if (!next || !isServed(next, hosts)) break
      if (answer.status < 307 && request.method !== 'HEAD') {
        request = { method: 'GET', headers: request.headers }
      }
      url = next
      answer = await send(url, request, hosts, signal)
    }
    return answer
  } catch (error) {
    if (error instanceof Refusal) throw error
    if (signal.aborted) throw new Refusal(504, 'the outside site did not answer in time')
    throw new Refusal(502, 'the outside site could not be reached')
  }
}
