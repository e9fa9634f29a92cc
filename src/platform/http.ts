import { type HttpRequest, plainHeaders, type Relay } from './http-request'

/** Sends a request to the app's server or to an outside site. */
export const httpFetch = (
  address: string,
  { headers, ...request }: HttpRequest = {},
): Promise<Response> => fetch(address, { ...request, headers: plainHeaders(headers) })

/** Browsers reach outside sites only through a relay; others go there themselves. */
export function setRelay(_relay: Relay): void {}
