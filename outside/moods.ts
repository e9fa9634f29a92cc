import type { ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import type { Answer } from './site.js'

/**
 * - slow: answers after some seconds
 * - stalled: falls silent in the middle of the body
 * - down: answers with an error
 * - gone: breaks the connection
 * - nonsense: answers with what nobody can read
 */
const MOODS = ['well', 'slow', 'stalled', 'down', 'gone', 'nonsense'] as const

export interface Mood {
  mood: (typeof MOODS)[number]
  /** Of a slow site. */
  seconds: number
  /** Of a site that is down. */
  status: number
  /** The seconds after which it wants to be asked again; 0 says nothing about that. */
  retryAfter: number
  /** How many answers it lasts; 0 for all until it is changed. */
  answers: number
}

export const WELL: Mood = { mood: 'well', seconds: 0, status: 200, retryAfter: 0, answers: 0 }

export function readMood(query: URLSearchParams): Mood | undefined {
  const mood = MOODS.find((mood) => mood === query.get('mood'))
  if (!mood) return undefined
  return {
    mood,
    seconds: Number(query.get('seconds') ?? 5),
    status: Number(query.get('status') ?? 503),
    retryAfter: Number(query.get('retryAfter') ?? 0),
    answers: Number(query.get('answers') ?? 0),
  }
}

/** The mood of the next answer; one that lasts for a few has then one less to go. */
export function nextMood(moods: Map<string, Mood>, name: string): Mood {
  const mood = moods.get(name) ?? WELL
  if (mood.answers === 1) moods.delete(name)
  else if (mood.answers > 1) moods.set(name, { ...mood, answers: mood.answers - 1 })
  return mood
}

/** Sends an answer in the way that the site's mood allows. */
export async function send(
  response: ServerResponse,
  { status = 200, type, body, headers, seconds: work = 0 }: Answer,
  { mood, seconds, status: refusal, retryAfter }: Mood,
): Promise<void> {
  const bytes = Buffer.from(body)
  const begin = () => response.writeHead(status, { 'Content-Type': type, ...headers })
  switch (mood) {
    case 'well':
      if (work) await wait(work * 1000)
      break
    case 'slow':
      await wait(seconds * 1000)
      break
    case 'stalled':
      begin().write(bytes.subarray(0, bytes.length / 2))
      return
    case 'down':
      if (retryAfter) response.setHeader('Retry-After', retryAfter)
      response.writeHead(refusal, { 'Content-Type': 'text/html' }).end('<h1>Out of order</h1>')
      return
    case 'gone':
      response.destroy()
      return
    case 'nonsense':
      response.writeHead(200, { 'Content-Type': type }).end('{"\ufffd<div class=": [null, }</')
      return
  }
  begin().end(bytes)
}
