/*
 * Pins down three parts of scanning without a camera or server: which texts count as a ticket,
 * when the gate lets one through, and which message a failure yields. Times are handed to the gate
 * as plain numbers, so no test has to wait.
 */
import { expect, test } from 'vitest'
import { readTicket, ScanGate } from '@/kit/camera/scan-gate'
import { HttpError } from '@/services/exchange'
import { getErrorMessage } from './scan-failure'

const TICKET = 'abcdefghijklmnopqrstuvwxyz'
const OTHER = '22222222222222222222222222'

// A ticket has 26 characters: 25 or 27 are refused. Case and surrounding white space do not
// matter, but a ticket within an address is not picked out.
test.each([
  [TICKET, TICKET],
  [` ${TICKET.toUpperCase()}\n`, TICKET],
  [TICKET.slice(1), null],
  [`${TICKET}a`, null],
  [TICKET.replace('a', '1'), null],
  [`https://example.com/${TICKET}`, null],
  ['', null],
])('reads %j as %j', (text, ticket) => {
  expect(readTicket(text)).toBe(ticket)
})

test('a code in view is asked for once, and after a failure when it is shown again', () => {
  const gate = new ScanGate()
  expect(gate.enter(TICKET, 0)).toBe(TICKET)
  expect(gate.enter(TICKET, 100)).toBe(null)
  // Until `leave` is called, not even another ticket gets in, and time alone does not open the
  // gate either.
  expect(gate.enter(OTHER, 200)).toBe(null)
  expect(gate.enter(TICKET, 5000)).toBe(null)
  gate.leave()
  // Sightings every 200 ms, the last at 8800, keep the code in view. At 10,900 it has been away
  // for 2100 ms and counts as shown again.
  for (let now = 5200; now < 9000; now += 200) expect(gate.enter(TICKET, now)).toBe(null)
  expect(gate.enter(TICKET, 10_900)).toBe(TICKET)
  gate.leave()
  expect(gate.enter(OTHER, 11_000)).toBe(OTHER)
  expect(gate.enter(OTHER, 20_000)).toBe(null)
  gate.leave()
  // Only 100 ms have passed since the last sighting, so it is `forget` that lets the ticket in.
  gate.forget(OTHER)
  expect(gate.enter(OTHER, 20_100)).toBe(OTHER)
})

// `msg` goes before `message`; a body with neither gives undefined, and an empty one the text to
// try again.
test.each([
  ['已过期', new HttpError(410, { msg: '已过期', message: 'late' })],
  ['late', new HttpError(410, { message: 'late' })],
  [undefined, new HttpError(410, { code: 410 })],
  ['请重试', new HttpError(502, {})],
  ['Failed to fetch', new TypeError('Failed to fetch')],
  ['请重试', new Error()],
])('tells %j about a failed scan', (message, error) => {
  expect(getErrorMessage(error)).toBe(message)
})
