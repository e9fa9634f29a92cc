/**
 * Stands in for the outside sites where they cannot be reached: in tests, and for whoever tries the
 * app without the internet. Requests name the site that they are for in `X-Outside-Host`; those
 * without it are for the stand-in itself.
 */
import './settings.js'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { coverAt } from './cover.js'
import { endAddresses, filmAt } from './drive/films.js'
import { exportArchive, FAULTS } from './member/archive.js'
import { type Mood, nextMood, readMood, send, WELL } from './moods.js'
import { peoplePictures } from './people/pictures.js'
import { thingsToScan } from './scan/page.js'
import { type Answer, json, type Site, type SiteRequest } from './site.js'
import { amazonCn } from './sites/amazon-cn.js'
import { bangumi } from './sites/bangumi.js'
import { changpei } from './sites/changpei.js'
import { damai } from './sites/damai.js'
import { douban } from './sites/douban.js'
import { doubanMobile } from './sites/douban-mobile.js'
import { drive, seenPlaces } from './sites/drive.js'
import { fanqie } from './sites/fanqie.js'
import { fonts } from './sites/fonts.js'
import { geek } from './sites/geek.js'
import { goodreads } from './sites/goodreads.js'
import { hongguo } from './sites/hongguo.js'
import { igdb } from './sites/igdb.js'
import { drawings, imageService, isForImageService } from './sites/image-service.js'
import { imdb } from './sites/imdb.js'
import { itunes } from './sites/itunes.js'
import { jinjiang } from './sites/jinjiang.js'
import { kuwo } from './sites/kuwo.js'
import { letterboxd } from './sites/letterboxd.js'
import { manbo } from './sites/manbo.js'
import { maoer } from './sites/maoer.js'
import { maoyan } from './sites/maoyan.js'
import { mtdp } from './sites/mtdp.js'
import { mtime } from './sites/mtime.js'
import { mzapp } from './sites/mzapp.js'
import { qidian } from './sites/qidian.js'
import { qimao } from './sites/qimao.js'
import { showstart } from './sites/showstart.js'
import { signer } from './sites/signer.js'
import { tmdb } from './sites/tmdb.js'
import { weread } from './sites/weread.js'
import { wereadGateway } from './sites/weread-gateway.js'
import { ximalaya } from './sites/ximalaya.js'

const SITES: Site[] = [
  amazonCn,
  bangumi,
  changpei,
  damai,
  douban,
  doubanMobile,
  drawings,
  drive,
  fanqie,
  fonts,
  geek,
  goodreads,
  hongguo,
  igdb,
  imageService,
  imdb,
  itunes,
  jinjiang,
  kuwo,
  letterboxd,
  manbo,
  maoer,
  maoyan,
  mtdp,
  mtime,
  mzapp,
  peoplePictures,
  qidian,
  qimao,
  showstart,
  signer,
  tmdb,
  weread,
  wereadGateway,
  ximalaya,
]

const NOT_FOUND = json({ error: 'not found' }, 404)

const hostOf = (base: string): string => (URL.canParse(base) ? new URL(base).hostname : '')

const siteFor = ({ host, path }: SiteRequest): Site | undefined =>
  isForImageService(path)
    ? imageService
    : SITES.find(({ bases }) => bases.some((base) => hostOf(base) === host))

async function read(request: IncomingMessage, host: string, day: number): Promise<SiteRequest> {
  const { pathname, searchParams } = new URL(request.url ?? '/', 'http://site')
  const bytes = await buffer(request)
  return {
    method: request.method ?? 'GET',
    host: host.replace(/:\d+$/, ''),
    path: decodeURIComponent(pathname),
    query: searchParams,
    headers: request.headers,
    body: bytes.toString(),
    bytes,
    day,
  }
}

interface State {
  /** Of the sites that are not well. */
  moods: Map<string, Mood>
  /** How many days have passed for the member whose record can be imported. */
  day: number
  /** Each of them would cost money. */
  drawings: { asked: number; hungUp: number }
}

/**
 * `GET /` tells how the sites feel, and how many pictures were asked for and given up.
 * `POST /mood?site=douban&mood=slow` changes how they feel, with `&answers=3` for three answers only.
 * `POST /day` lets a day pass for the member whose record can be imported, or several with `?days=7`;
 * `/letterboxd.zip` is the archive that Letterboxd exports, with `?films=5000` a long one, with
 * `?fault=bomb` one of `FAULTS`. `/scan` shows things for the scanner. `/places` tells how far the videos
 * of the cloud drive were seen, and `POST /films/end` lets the addresses of its films run out.
 */
function control({ method, path, query }: SiteRequest, state: State): Answer {
  const { moods } = state
  if (path === '/scan') return thingsToScan()
  if (path === '/places') return json(seenPlaces)
  if (method === 'POST' && path === '/films/end') {
    endAddresses()
    return json({})
  }
  if (path === '/letterboxd.zip') {
    const fault = FAULTS.find((fault) => fault === query.get('fault'))
    const body = exportArchive({ day: state.day, films: Number(query.get('films')), fault })
    return { type: 'application/zip', body }
  }
  if (method === 'POST' && path === '/day') {
    const days = Number(query.get('days') ?? 1)
    if (!Number.isInteger(days) || days < 1) return json({ error: 'no number of days' }, 400)
    state.day += days
    return json({ day: state.day })
  }
  const names = [...SITES.map(({ name }) => name), 'covers', 'films']
  if (method === 'POST' && path === '/mood') {
    const mood = readMood(query)
    const chosen = names.filter((name) => [name, 'all'].includes(query.get('site') ?? ''))
    if (!mood || chosen.length === 0) return json({ error: 'no such mood or site' }, 400)
    for (const name of chosen) moods.set(name, mood)
  } else if (path !== '/') {
    return NOT_FOUND
  }
  const feelings = names.map((name) => [name, moods.get(name) ?? WELL])
  return json({ ...Object.fromEntries(feelings), asked: state.drawings })
}

function countDrawing(response: ServerResponse, { drawings }: State): void {
  drawings.asked++
  response.once('close', () => {
    if (!response.writableFinished) drawings.hungUp++
  })
}

export interface Outside {
  address: string
  stop(): Promise<void>
}

/** Serves this machine only; without a port it takes a free one. */
export async function startOutside(port = 0): Promise<Outside> {
  const state: State = { moods: new Map(), day: 0, drawings: { asked: 0, hungUp: 0 } }

  const server = createServer(async (incoming, response) => {
    try {
      const host = incoming.headers['x-outside-host']
      const request = await read(incoming, String(host), state.day)
      if (host === undefined) {
        const film = filmAt(request)
        const mood = film ? nextMood(state.moods, 'films') : WELL
        await send(response, film ?? control(request, state), mood)
        return
      }
      const site = siteFor(request)
      if (site === imageService) countDrawing(response, state)
      const own = await site?.answer(request)
      const answer = own ?? coverAt(request.path) ?? NOT_FOUND
      await send(response, answer, nextMood(state.moods, own && site ? site.name : 'covers'))
    } catch (error) {
      console.error('The stand-in failed:', incoming.url, error)
      response.writeHead(500).end()
    }
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, '127.0.0.1', resolve)
  })

  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    stop: () =>
      new Promise((resolve) => {
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}
