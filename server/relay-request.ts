import type { LookupAddress } from 'node:dns'
import { lookup, Resolver } from 'node:dns/promises'
import {
  type IncomingHttpHeaders,
  type IncomingMessage,
  type RequestOptions,
  request as requestHttp,
} from 'node:http'
import { request as requestHttps } from 'node:https'
import { BlockList, isIP, type LookupFunction } from 'node:net'
import { networkInterfaces } from 'node:os'
import { Readable } from 'node:stream'
import { Refusal } from './refusal.js'
import type { Held } from './traffic.js'

const SIZE_LIMIT = 200 * 1024 * 1024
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
  ['::ffff:0:0:0', 96],
  ['64:ff9b::', 32],
  // Tunnels, whose addresses hold one of the old kind.
  ['2001::', 32],
  ['2002::', 16],
  ['fc00::', 7],
  ['fe80::', 9],
  ['ff00::', 8],
] as const) {
  inside.addSubnet(net, bits, 'ipv6')
}

/** The devices around this machine can have public addresses, too. */
function isNeighbour(address: string, family: 'ipv4' | 'ipv6'): boolean {
  const around = new BlockList()
  for (const { cidr } of Object.values(networkInterfaces()).flatMap((found) => found ?? [])) {
    const [net = '', bits] = cidr?.split('/') ?? []
    if (isIP(net)) around.addSubnet(net, Number(bits), isIP(net) === 6 ? 'ipv6' : 'ipv4')
  }
  return around.check(address, family)
}

function isInside(address: string): boolean {
  const family = isIP(address) === 6 ? 'ipv6' : 'ipv4'
  return inside.check(address, family) || isNeighbour(address, family)
}

type Find = (name: string) => Promise<LookupAddress[]>

/** As the system does it. It looks for two names at a time, whoever asks. */
const findNamed: Find = (name) => lookup(name, { all: true })

/** Users make these names up, and nobody else may wait while a name server is silent. */
const findAny: Find = async (name) => {
  const resolver = new Resolver({ timeout: 5000, tries: 2 })
  const answers = await Promise.allSettled([resolver.resolve4(name), resolver.resolve6(name)])
  const addresses = answers.flatMap((answer) => (answer.status === 'fulfilled' ? answer.value : []))
  if (addresses.length === 0) throw new Error('the name has no address')
  return addresses.map((address) => ({ address, family: isIP(address) }))
}

/** Uses exactly what was found for a name, so that no second answer can lead inside. */
const lookupOutside =
  (find: Find): LookupFunction =>
  (hostname, options, callback) => {
    const use = (addresses: LookupAddress[]) => {
      const outside = addresses.filter(({ address }) => !isInside(address))
      const [first] = outside
      if (!first) callback(new Refusal(403, 'the relay asks no private address'), '')
      else if (options.all) callback(null, outside)
      else callback(null, first.address, first.family)
    }
    find(hostname).then(use, (error) => callback(error, ''))
  }

const bareHost = ({ hostname }: URL): string => hostname.replace(/^\[|\]$/g, '')

const port = (url: URL): string => url.port || (url.protocol === 'https:' ? '443' : '80')

const isExact = (url: URL, hosts: string[]): boolean =>
  hosts.includes(`${url.hostname}:${port(url)}`)

/** Whether the list holds the name itself, or as "*.example.com" the one that it belongs to. */
export const isNamed = (name: string, hosts: readonly string[]): boolean =>
  hosts.some((host) => (host.startsWith('*.') ? name.endsWith(host.slice(1)) : name === host))

/** Web servers listen there; below lie mail and the like. */
const isWebPort = (port: number): boolean => port === 80 || port === 443 || port >= 1024

function isServed(url: URL, { hosts, anyHost, publicHosts }: Outside): boolean {
  if (!/^https?:$/.test(url.protocol) || url.username || url.password) return false
  if (anyHost || isExact(url, hosts)) return true
  if (isIP(bareHost(url)) && isInside(bareHost(url))) return false
  if (publicHosts) return isWebPort(Number(port(url)))
  if (url.port) return false
  return isNamed(url.hostname, hosts)
}

export interface OutsideRequest {
  method: string
  headers: Record<string, string>
  body?: Held
  /** Ends with whoever waits for the answer. */
  signal?: AbortSignal
}

export interface Outside {
  /** What may be asked, in the form of `RELAY_HOSTS`. */
  hosts: string[]
  /** Answers in place of every outside site. */
  standIn?: string
  /** Private addresses too: only where a stand-in answers. */
  anyHost?: boolean
  /** Every host but private ones, which must stand in `hosts` with their port. */
  publicHosts?: boolean
}

/** In milliseconds: until the answer begins, and between two pieces of its body; none is no limit. */
export interface Patience {
  headers?: number
  body?: number
}

export interface OutsideAnswer {
  /** Where it came from, after redirects. */
  url: URL
  status: number
  headers: IncomingHttpHeaders
  body: Readable
}

const within = (time: number | undefined, giveUp: () => void) =>
  time === undefined ? undefined : setTimeout(giveUp, time)

/** The body as it comes in; it breaks off when the site falls silent. */
async function* piecesOf(incoming: IncomingMessage, silence?: number): AsyncGenerator<Buffer> {
  const wait = () => within(silence, () => incoming.destroy(new Error('the site fell silent')))
  let timer = wait()
  let size = 0
  try {
    for await (const piece of incoming) {
      clearTimeout(timer)
      size += piece.length
      if (size > SIZE_LIMIT) throw new Error('the answer is too large')
      yield piece
      timer = wait()
    }
  } finally {
    clearTimeout(timer)
  }
}

/** How a site is reached: by its own address, or at the stand-in, which learns whom it plays. */
function wayTo(url: URL, { hosts, standIn, publicHosts }: Outside): RequestOptions {
  const path = url.pathname + url.search
  if (standIn) {
    const { hostname, port } = new URL(standIn)
    return { protocol: 'http:', hostname, port, path, headers: { 'x-outside-host': url.host } }
  }
  return {
    protocol: url.protocol,
    hostname: bareHost(url),
    port: port(url),
    path,
    lookup: isExact(url, hosts) ? undefined : lookupOutside(publicHosts ? findAny : findNamed),
  }
}

function send(
  url: URL,
  { method, headers, body, signal }: OutsideRequest,
  outside: Outside,
  patience: Patience,
): Promise<OutsideAnswer> {
  const way = wayTo(url, outside)
  const request = way.protocol === 'https:' ? requestHttps : requestHttp
  return new Promise((resolve, reject) => {
    const length = body && { 'content-length': String(body.size) }
    const outgoing = request({
      ...way,
      method,
      headers: { ...headers, ...length, ...way.headers },
      signal,
    })
    const giveUp = (status: number, reason: string) => {
      reject(new Refusal(status, reason))
      outgoing.destroy()
    }
    const timer = within(patience.headers, () =>
      giveUp(504, 'the outside site did not answer in time'),
    )
    outgoing.on('error', (error) =>
      reject(
        error instanceof Refusal
          ? error
          : new Refusal(502, 'the outside site could not be reached'),
      ),
    )
    outgoing.on('close', () => clearTimeout(timer))
    // A site that changes the protocol ends the conversation without an answer.
    outgoing.on('upgrade', () => giveUp(502, 'the outside site answered 101'))
    outgoing.on('information', ({ statusCode }) => {
      if (statusCode === 101) giveUp(502, 'the outside site answered 101')
    })
    outgoing.on('response', (incoming) => {
      clearTimeout(timer)
      const { statusCode: status = 0, headers } = incoming
      // Some sites make up numbers that no answer may carry.
      if (status < 200 || status > 599) giveUp(502, `the outside site answered ${status}`)
      else resolve({ url, status, headers, body: Readable.from(piecesOf(incoming, patience.body)) })
    })
    if (!body) return outgoing.end()
    body
      .stream()
      .on('error', (error) => outgoing.destroy(error))
      .pipe(outgoing)
  })
}

function nextAddress({ url, status, headers }: OutsideAnswer, outside: Outside): URL | undefined {
  const moved = [301, 302, 303, 307, 308].includes(status) && headers.location
  if (!moved || !URL.canParse(moved, url.href)) return undefined
  const next = new URL(moved, url)
  return isServed(next, outside) ? next : undefined
}

/** What was meant for one site stays there. */
function withoutSecrets({ cookie, authorization, ...headers }: Record<string, string>) {
  return headers
}

/** Asks one of the named hosts, and nobody else to whom it may lead. */
export async function askOnce(
  url: URL,
  request: OutsideRequest,
  outside: Outside,
  patience: Patience,
): Promise<OutsideAnswer> {
  if (!isServed(url, outside)) throw new Refusal(403, 'the relay does not serve this address')
  return send(url, request, outside, patience)
}

/** Asks one of the named hosts, and follows it to others of them. */
export async function askOutside(
  url: URL,
  request: OutsideRequest,
  outside: Outside,
  patience: Patience,
): Promise<OutsideAnswer> {
  let answer = await askOnce(url, request, outside, patience)
  for (let hop = 0; hop < REDIRECTS; hop++) {
    const next = nextAddress(answer, outside)
    if (!next) break
    answer.body.destroy()
    if (answer.status < 307 && request.method !== 'HEAD') {
      const { 'content-type': _type, ...headers } = request.headers
      request = { method: 'GET', headers, signal: request.signal }
    }
    // The same host without https is no longer the same site.
    if (next.origin !== answer.url.origin) {
      request = { ...request, headers: withoutSecrets(request.headers) }
    }
    answer = await send(next, request, outside, patience)
  }
  return answer
}
