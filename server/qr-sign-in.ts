/*
 * Puts the two sides of a QR sign-in on HTTP routes that share one `qrTickets`, so what the phone
 * sends shows in the device's next question for the state. The phone's routes act for the `uid` of
 * the request. Those of the page run `onThisMachine` first and use no `uid`: the device is known
 * by its key.
 */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { FastifyInstance } from 'fastify'
import qrcode from 'qrcode-generator'
import { Input } from './input.js'
import type { Site } from './site.js'
import { onThisMachine } from './this-machine.js'

const TICKET = /^[a-z2-7]{26}$/

const ticketOf = (body: unknown): string =>
  new Input(body).matching('ticket', 26, TICKET, 'a sign-in ticket')

/** What the phone does with the code of another device. */
export function qrSignIn(api: FastifyInstance, { qrTickets }: Site): void {
  api.post('/qrlogin/scan', async ({ body, uid }) => qrTickets.scan(ticketOf(body), uid))
  api.post('/qrlogin/confirm', async ({ body, uid }) => {
    qrTickets.confirm(ticketOf(body), uid)
    return {}
  })
  api.post('/qrlogin/reject', async ({ body, uid }) => {
    qrTickets.reject(ticketOf(body), uid)
    return {}
  })
}

function pictureOf(text: string): string {
  // Type 0 lets the library pick the smallest code that fits the text.
  const code = qrcode(0, 'M')
  code.addData(text)
  code.make()
  // Cells of 8 pixels with a margin of 32, which is the 4 cells of quiet space that QR codes need.
  return code.createDataURL(8, 32)
}

const PAGE = join(import.meta.dirname, 'qr-sign-in.html')

/** A page that stands in for the other device. */
export function qrSignInPage(server: FastifyInstance, site: Site): void {
  const { qrTickets } = site
  const local = { onRequest: onThisMachine(site) }

  server.get('/dev/qr-sign-in', local, async (_request, reply) => {
    reply.type('text/html; charset=utf-8').header('Cache-Control', 'no-cache')
    return readFile(PAGE)
  })

  server.post('/dev/qr-sign-in/ticket', local, async ({ ip, headers }) => {
    // Kept with the ticket and returned to the phone on scanning, so its length is capped.
    const agent = headers['user-agent']?.slice(0, 300) ?? ''
    const issued = qrTickets.issue(ip, agent)
    return { ...issued, picture: pictureOf(issued.ticket) }
  })

  // The key travels in the body: addresses end up in logs.
  server.post('/dev/qr-sign-in/state', local, async ({ body }) =>
    qrTickets.look(new Input(body).text('key', 100)),
  )
}
