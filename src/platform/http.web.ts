import { type HttpRequest, plainHeaders, type Relay } from './http-request'

let relay: Relay | undefined

export function setRelay(next: Relay): void {
  relay = next
}

/**
 * Outside sites do not answer a foreign page, and a page may not set headers such as Referer or
 * User-Agent. The relay of the app's server asks in its place.
 */
export async function httpFetch(
  address: string,
  { headers, ...request }: HttpRequest = {},
): Promise<Response> {
  const target = new URL(address, window.location.href)
  const relayAddress = relay && new URL(relay.address, window.location.href)
  if (target.origin === window.location.origin || target.origin === relayAddress?.origin) {
    return fetch(target, { ...request, headers: plainHeaders(headers) })
  }
  if (!relay || !relayAddress) throw new Error('there is no relay for outside sites')

  const ask = (token: string) =>
    fetch(relayAddress, {
      ...request,
      headers: {
        Authorization: token,
        'X-Relay-Url': target.href,
        'X-Relay-Headers': JSON.stringify(plainHeaders(headers)),
      },
    })
  const token = await relay.token()
  const response = await ask(token)
  // A refusal by the relay itself lacks the status of the outside site.
  if (response.status !== 401 || response.headers.has('X-Relay-Status')) return response
  const next = await relay.token(token)
  return next && next !== token ? ask(next) : response
}
