import { vi } from 'vitest'

/** An answer that begins and never ends. */
export const ENDLESS = { endless: true }

/** A body, an object that goes as JSON, or a status. */
type Answer = string | object | number

function respond(answer: Answer): Response {
  if (answer === ENDLESS) return new Response(new ReadableStream())
  if (typeof answer === 'number') return new Response('', { status: answer })
  return new Response(typeof answer === 'string' ? answer : JSON.stringify(answer))
}

/** Answers in the place of all outside sites; the result lists what they were asked. */
export function serveSites(answer: (address: URL) => Answer) {
  const asked: { url: URL; headers: Headers; body: unknown }[] = []
  vi.stubGlobal('fetch', async (address: string, { headers, body }: RequestInit = {}) => {
    const url = new URL(address)
    asked.push({ url, headers: new Headers(headers), body })
    return respond(answer(url))
  })
  return asked
}
