import { type HttpAnswer, receive } from './http-answer'
import { type HttpRequest, headersOf, type Relay } from './http-request'
import { overHttps } from './over-https'

/**
 * Sends a request to the app's server or to an outside site, without the cookies that the platform
 * keeps: only those of the caller's own `Cookie` header go along.
 */
export const httpRequest = (address: string, request: HttpRequest = {}): Promise<HttpAnswer> =>
  receive(request, async ({ signal }) => {
    const { method, body } = request
    const headers = headersOf(request)
    // People type some addresses, and services make them up.
    const target = overHttps(address)
    return {
      response: await fetch(target, { method, body, headers, credentials: 'omit', signal }),
    }
  })

/** Browsers reach outside sites only through a relay; others go there themselves. */
export function setRelay(_relay: Relay): void {}

/** Whether outside sites answer signed-in users alone. */
export const OUTSIDE_NEEDS_SIGN_IN = false
