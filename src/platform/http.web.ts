import { type HttpAnswer, type Limits, type Received, receive } from './http-answer'
import { type HttpRequest, headersOf, type Relay, SignInNeeded } from './http-request'
import { takeTurn } from './relay-turns'

/** The relay serves nobody else. */
export const OUTSIDE_NEEDS_SIGN_IN = true

let relay: Relay | undefined

export function setRelay(next: Relay): void {
  relay = next
}

/** A refusal by the relay itself lacks the status of the outside site. */
const isFromOutside = (response: Response): boolean => response.headers.has('X-Relay-Status')

/** A page may not read every header of an answer; the relay tells them as data. */
function unwrap(response: Response): Received {
  if (!isFromOutside(response)) {
    const message = `the relay answered ${response.status}`
    throw response.status === 401 ? new SignInNeeded(message) : new Error(message)
  }
  const told: Record<string, string> = JSON.parse(response.headers.get('X-Relay-Headers') ?? '{}')
  return {
    response,
    address: response.headers.get('X-Relay-Url') ?? '',
    headers: new Headers(told),
  }
}

/** Waits for room; a site that has used up a third of its time leaves it to those that wait. */
const turnFor = (limits: Limits, timeout?: number): Promise<void> =>
  new Promise((begin) => {
    const patience = timeout && timeout / 3
    limits.onEnd(takeTurn({ begin, patience, giveWay: limits.late }))
  })

/**
 * Outside sites do not answer a foreign page, and a page may not set headers such as Referer or
 * User-Agent. The relay of the app's server asks in its place.
 */
export function httpRequest(address: string, request: HttpRequest = {}): Promise<HttpAnswer> {
  const { method, body, timeout } = request
  const headers = headersOf(request)
  return receive(request, async (limits) => {
    const { signal } = limits
    const target = new URL(address, window.location.href)
    const relayAddress = relay && new URL(relay.address, window.location.href)
    if (target.origin === window.location.origin || target.origin === relayAddress?.origin) {
      return { response: await fetch(target, { method, body, headers, signal }) }
    }
    if (!relay || !relayAddress) throw new Error('there is no relay for outside sites')

    const ask = (token: string) =>
      fetch(relayAddress, {
        method,
        body,
        signal,
        // All questions have one address, and a browser holds equal ones back until the first is answered.
        cache: 'no-store',
        headers: {
          Authorization: token,
          'X-Relay-Url': target.href,
          'X-Relay-Headers': JSON.stringify(headers),
        },
      })
    const token = await relay.token()
    await turnFor(limits, timeout)
    const response = await ask(token)
    if (response.status !== 401 || isFromOutside(response)) return unwrap(response)
    const next = await relay.token(token)
    return unwrap(next && next !== token ? await ask(next) : response)
  })
}
