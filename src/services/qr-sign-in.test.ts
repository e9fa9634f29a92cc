/*
 * Pins down which message key the sign-in confirmation shows for an error, by HTTP status, by
 * words in the body or by the error's own message.
 */
import { expect, test } from 'vitest'
import { HttpError } from './exchange'
import { getQrLoginConfirmErrorKey } from './qr-sign-in'

const server = (status: number, body = {}) => new HttpError(status, body)

// Words can outweigh the status: a 409 that says "expired" is not `state_changed`. A 410 in the
// body's `code` does not count as a status.
test.each([
  ['expired', server(410)],
  ['expired', server(400, { msg: 'ticket Expired' })],
  ['expired', server(409, { message: 'expired' })],
  ['state_changed', server(409, { msg: 'used' })],
  ['state_changed', server(400, { message: 'wrong state' })],
  ['state_changed', new Error('state conflict')],
  ['forbidden', server(403)],
  ['forbidden', server(400, { msg: 'forbidden', message: 'expired' })],
  ['default', server(400, { code: 410 })],
  ['default', server(502)],
  ['default', new Error('Failed to fetch')],
  ['default', null],
])('says "%s" for %s', (key, error) => {
  expect(getQrLoginConfirmErrorKey(error)).toBe(`qrlogin.confirm.errors.${key}`)
})
