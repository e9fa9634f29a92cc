import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Answer, SiteRequest } from '../site.js'

/** The few films that lie in `films/` and serve all videos of the drive. */
export const FILMS = [
  { file: 'clip.webm', seconds: 40, hue: 20 },
  { file: 'episode.webm', seconds: 25 * 60, hue: 150 },
  { file: 'film.webm', seconds: 70 * 60, hue: 230 },
] as const

const LINES: Record<string, (time: string) => string> = {
  chi: (time) => `现在是 ${time}`,
  eng: (time) => `It is ${time}`,
}

const clock = (seconds: number): string => new Date(seconds * 1000).toISOString().slice(11, 19)

/** One line for every ten seconds of the longest film. */
const subtitles = (line: (time: string) => string): string =>
  Array.from({ length: 420 }, (_, i) => {
    const [from, to] = [clock(i * 10), clock(i * 10 + 8)]
    return `${from}.000 --> ${to}.000\n${line(from)}\n`
  }).join('\n')

/** Addresses hold until the next turn; a player that pauses for long finds them run out. */
let turn = 1

export function endAddresses(): void {
  turn++
}

/** Players take films from the stand-in itself, whose address a request names. */
export const filmAddress = ({ headers }: SiteRequest, name: string): string =>
  `http://${headers.host}/films/${name}?turn=${turn}`

/** A page asks from another address, and is told the length and the place of each part. */
const TO_PAGES = {
  'Access-Control-Allow-Origin': '*',
  'Cross-Origin-Resource-Policy': 'cross-origin',
  'Accept-Ranges': 'bytes',
}

/** Without the part that was asked for a browser takes a jump for done and stays at the start. */
function part(bytes: Buffer, type: string, range = ''): Answer {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  if (from === undefined) return { type, body: bytes, headers: TO_PAGES }
  const first = Number(from)
  const last = Math.min(to ? Number(to) : bytes.length, bytes.length - 1)
  if (first > last) {
    const headers = { ...TO_PAGES, 'Content-Range': `bytes */${bytes.length}` }
    return { status: 416, type, body: '', headers }
  }
  return {
    status: 206,
    type,
    body: bytes.subarray(first, last + 1),
    headers: { ...TO_PAGES, 'Content-Range': `bytes ${first}-${last}/${bytes.length}` },
  }
}

/** A film or its subtitles: `/films/film.webm`, `/films/eng.vtt`. */
export function filmAt({ path, query, headers }: SiteRequest): Answer | undefined {
  const [, name = ''] = /^\/films\/([\w.]+)$/.exec(path) ?? []
  const film = FILMS.find(({ file }) => file === name)
  const line = LINES[name.replace(/\.vtt$/, '')]
  if (!film && !line) return undefined
  if (Number(query.get('turn')) !== turn) {
    return { status: 403, type: 'text/plain', body: 'the address has run out', headers: TO_PAGES }
  }
  if (line) {
    return { type: 'text/vtt', body: `WEBVTT\n\n${subtitles(line)}`, headers: TO_PAGES }
  }
  const bytes = readFileSync(join(import.meta.dirname, 'films', name))
  return part(bytes, 'video/webm', headers.range)
}
