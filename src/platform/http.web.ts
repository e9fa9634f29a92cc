import { type HttpAnswer, type Limits, type Received, receive } from './http-answer'
import { type HttpRequest, headersOf, type Relay, SignInNeeded } from './http-request'
import { takeTurn } from './relay-turns'

/** The relay serves nobody else. */
export const OUTSIDE_NEEDS_SIGN_IN = true

let relay: Relay | undefined

export function setRelay(next: Relay): void {
  relay = next
}

function refusalOf({ status }: Response): Error {
  const message = `the relay answered ${status}`
  return status === 401 ? new SignInNeeded(message) : new Error(message)
}

/** A refusal by the relay itself lacks the status of the outside site. */
const isFromOutside = (response: Response): boolean => response.headers.has('X-Relay-Status')

/** A page may not read every header of an answer; the relay tells them as data. */
function unwrap(response: Response): Received {
  if (!isFromOutside(response)) throw refusalOf(response)
  const told: Record<string, string> = JSON.parse(response.headers.get('X-Relay-Headers') ?? '{}')
  return {
    response,
    address: response.headers.get('X-Relay-Url') ?? '',
    headers: new Headers(told),
  }
}

/**
 * An answer that began before there was one: blanks, the status, a line break and the body. Status 0
 * stands before the reason why there is none.
 */
async function unwrapLate(response: Response): Promise<Received> {
  // Too large, or too many at once: it means the same here as at the service.
  if ([413, 429].includes(response.status)) return { response }
  if (!response.ok) throw refusalOf(response)
  const bytes = new Uint8Array(await response.arrayBuffer())
  const end = bytes.indexOf(10)
  const status = Number(new TextDecoder().decode(bytes.subarray(0, Math.max(end, 0))))
  const body = bytes.subarray(end + 1)
  if (!status) throw new Error(new TextDecoder().decode(body))
  return { response: new Response(body.length > 0 ? body : null, { status }) }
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
  const { method, body, timeout, isDrawing } = request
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
      fetch(isDrawing ? `${relayAddress.href}/drawing` : relayAddress, {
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
    // A drawn picture has been paid for.
    await turnFor(limits, isDrawing ? undefined : timeout)
    const open = isDrawing ? unwrapLate : unwrap
    const response = await ask(token)
    if (response.status !== 401 || isFromOutside(response)) return open(response)
    const next = await relay.token(token)
    return open(next && next !== token ? await ask(next) : response)
  })
}
