/*
 * Sends pictures through the recognition routes of a running server, and at the end to a `Reader`
 * directly. The pictures come from `test-pictures`, from redrawing the ticket as a phone might
 * take it, and from broken bytes made by hand. `visit` gives a user a token, uploads to storage
 * and two ways to read: a page travels in the request itself, while a ticket is stored first and
 * then named by its address.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { expect, test } from 'vitest'
import { Reader } from './reader.js'
import { startTestServer } from './test-server.js'

const picture = (name: string): Buffer =>
  readFileSync(join(import.meta.dirname, 'test-pictures', name))

const TICKET = picture('ticket.jpg')

/** Says that the picture lies on its side, as many phones do: with the small end of numbers first. */
const onItsSide = (jpeg: Buffer): Buffer =>
  Buffer.concat([
    Buffer.from('ffd8ffe10022', 'hex'),
    Buffer.from('Exif\0\0II', 'latin1'),
    Buffer.from('2a000800000001001201030001000000060000000000 0000'.replace(' ', ''), 'hex'),
    jpeg.subarray(2),
  ])

const SIDEWAYS = onItsSide(picture('sideways.jpg'))

/** A ticket as a phone's camera keeps it. */
async function photoOf(ticket: Buffer): Promise<Buffer> {
  const image = await loadImage(ticket)
  const canvas = createCanvas(3000, 4000)
  const context = canvas.getContext('2d')
  // A quarter turn to the left maps (x, y) to (y, -x). The picture drawn from x = -4000 to 0
  // therefore fills the canvas of 3000 by 4000 exactly, lying on its side.
  context.rotate(-Math.PI / 2)
  context.drawImage(image, -4000, 0, 4000, 3000)
  return onItsSide(await canvas.encode('jpeg'))
}

/** The ticket takes up little of its photo. */
async function fromAfar(ticket: Buffer): Promise<Buffer> {
  // The shorter side of 1600 exceeds 840, so the photo is first read reduced. If the print then
  // proves small, the next side, 1680, is larger than the photo, which is read again in full.
  const canvas = createCanvas(1600, 2100)
  const context = canvas.getContext('2d')
  context.fillStyle = '#888'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(await loadImage(ticket), 400, 800)
  return canvas.encode('jpeg')
}

/** 100,000 pixels wide and high. */
const HUGE = Buffer.from(`89504e470d0a1a0a0000000d49484452${'000186a0'.repeat(2)}08060000`, 'hex')

/** Each of its parts says that 65,535 entries follow. */
const BOASTING = Buffer.concat([
  Buffer.from('ffd8', 'hex'),
  Buffer.alloc(
    600 * 20,
    Buffer.from('ffe10012457869660000 4d4d002a00000008ffff'.replace(' ', ''), 'hex'),
  ),
])

/** Has 30,000 pixels each way behind a marker that seems to lead past them, to a small size. */
const DISGUISED = Buffer.from(
  `ffd8ff01000fffc0000b08${'7530'.repeat(2)}01011100ffc0000b08${'0064'.repeat(2)}01011100`,
  'hex',
)

async function startRecognition() {
  const server = await startTestServer()
  const visit = async (email: string) => {
    const token = (await server.enter(email)).access_token
    const { data } = (await server.call('oss/sts', token)).body
    return {
      token,
      read: (image: Buffer) =>
        server.call('recognition/text', token, { image: image.toString('base64') }),
      store: async (key: string, body: Buffer): Promise<string> => {
        const address = `${data.endpoint}/${key}`
        const headers = { Authorization: data.securityToken, 'Content-Type': 'image/jpeg' }
        // Checked here, so that a failed upload is not taken for a failed reading.
        expect(
          (await fetch(address, { method: 'PUT', body: new Uint8Array(body), headers })).status,
        ).toBe(200)
        return address
      },
      readTicket: (image_url: string) =>
        server.call('recognition/movie-ticket', token, { image_url }),
    }
  }
  return { ...server, lin: await visit('lin@example.com'), mo: await visit('mo@example.com') }
}

test('reads a page line by line, however the phone was held', async () => {
  const { lin } = await startRecognition()
  const { status, body } = await lin.read(SIDEWAYS)
  expect(status).toBe(200)
  const lines: { words: string; location: { top: number; width: number; height: number } }[] =
    body.data
  expect(lines.map(({ words }) => words)).toEqual([
    expect.stringMatching(/^老屋.*故乡的山水也都渐渐远离$/),
    expect.stringMatching(/^了我，但我却并不感到怎样的留恋。我只觉得我$/),
    expect.stringMatching(/ went to the woods because I wished $/),
    'to live deliberately, to front only ',
  ])
  // Boxes much wider than high show that the places refer to the upright picture, not to the
  // pixels as stored.
  for (const { location } of lines) expect(location.width).toBeGreaterThan(5 * location.height)
  expect(lines[3].location.top).toBeGreaterThan(lines[0].location.top)
})

test("reads a ticket of the caller's own, and says when it is none", async () => {
  const { lin, mo } = await startRecognition()
  const address = await lin.store('ticket/a_1.jpg', TICKET)
  expect((await lin.readTicket(address)).body).toMatchObject({
    code: 200,
    data: { filmName: '流浪地球2', hall: '7号IMAX厅', row: '8', seat: '15', price: 68 },
  })
  const photo = await lin.store('ticket/a_3.jpg', await photoOf(TICKET))
  expect((await lin.readTicket(photo)).body.data).toMatchObject({
    filmName: '流浪地球2',
    price: 68,
  })
  // The route looks for the object with the caller's `uid`, so mo does not get at lin's photo. The
  // cover is lin's own but lies outside `ticket/`, so the pattern for addresses refuses it.
  expect((await mo.readTicket(address)).status).toBe(404)
  const cover = await lin.store('cover/a_1.jpg', TICKET)
  expect((await lin.readTicket(cover)).status).toBe(400)

  const afar = await lin.store('ticket/a_4.jpg', await fromAfar(TICKET))
  expect((await lin.readTicket(afar)).body.data).toEqual((await lin.readTicket(address)).body.data)

  const broken = await lin.store('ticket/a_2.jpg', Buffer.from('no picture'))
  // The reader's refusal is turned into an answer: the HTTP status stays 200 and only the body's
  // `code` says 422.
  const { status, body } = await lin.readTicket(broken)
  expect([status, body.code]).toEqual([200, 422])
})

test('broken and hostile pictures are refused, and the next one is read', async () => {
  const { address, call, lin } = await startRecognition()
  const half = Buffer.concat([TICKET.subarray(0, 700), Buffer.alloc(700, 0xff)])
  for (const image of [Buffer.alloc(0), Buffer.from('GIF89a'), HUGE, BOASTING, half]) {
    expect((await lin.read(image)).status).toBe(400)
  }
  expect((await lin.read(DISGUISED)).body.msg).toContain('only JPEG')
  expect((await call('recognition/text', lin.token, {})).status).toBe(400)
  const headers = { Authorization: lin.token }
  // Without a body `photoIn` works on an empty buffer, which does not match the frame.
  const bare = await fetch(`${address}/api/recognition/text`, { method: 'POST', headers })
  expect(bare.status).toBe(400)
  expect((await call('recognition/text', '', { image: '' })).status).toBe(401)
  // A failed reading stops the engine, so later pictures depend on a new one being started.
  expect((await lin.read(TICKET)).body.data.length).toBeGreaterThan(3)
})

test('a flood of brackets in place of a photo holds nobody up', async () => {
  const { address, lin } = await startRecognition()
  const timeOf = async (image: string): Promise<number> => {
    const headers = { 'Content-Type': 'application/json', Authorization: lin.token }
    const start = performance.now()
    const body = `{"image":${image}}`
    const answer = await fetch(`${address}/api/recognition/text`, { method: 'POST', headers, body })
    expect(answer.status).toBe(400)
    return performance.now() - start
  }
  // Both bodies hold about 12 million characters, so their times can be compared. For the
  // brackets, `photoIn` finds no quote after the colon: `start` is 0, `end` is 7, and the rest is
  // far longer than the 100 bytes that a part of the frame must stay below.
  const text = await timeOf(`"${'A'.repeat(12_000_000)}"`)
  // Read as JSON they would take some twenty times as long.
  expect(await timeOf(`[${'[],'.repeat(4_000_000)}[]]`)).toBeLessThan(4 * text + 500)
})

test('one user has few pictures here at a time, and holds up nobody else', async () => {
  const { lin, mo } = await startRecognition()
  // As large as photos are.
  const photo = Buffer.concat([TICKET, Buffer.alloc(6 * 1024 * 1024)])
  // Three of lin's requests may be in progress at once. How many of the 12 get in depends on when
  // places become free, so only the kinds of status are compared.
  const flood = Array.from({ length: 12 }, () => lin.read(photo))
  const [own, ...others] = await Promise.all([mo.read(photo), ...flood])
  expect(own.status).toBe(200)
  const statuses = others.map(({ status }) => status)
  expect(new Set(statuses)).toEqual(new Set([200, 429]))
  // The places taken by the flood must have been given back by now.
  expect((await lin.read(TICKET)).status).toBe(200)
})

test('a reading that nobody waits for ends at once', async () => {
  const reader = new Reader()
  const patience = AbortSignal.timeout(100)
  // The abort also stops the engine, and the reading after it shows that the same `Reader`
  // recovers.
  await expect(reader.read('lin', () => TICKET, 'page', patience)).rejects.toThrow()
  const lines = await reader.read('lin', () => TICKET, 'scattered', new AbortController().signal)
  expect(lines.length).toBeGreaterThan(5)
  const last = reader.read('lin', () => TICKET, 'page', new AbortController().signal)
  // The expectation is attached before `close` aborts the reading, so the rejection does not go
  // unhandled.
  await Promise.all([expect(last).rejects.toThrow(), reader.close()])
})
