/*
 * Runs knownReason() over failures of storage, the SQL engine, files and the server, and checks
 * which get a reason and which get undefined. The pattern reads String(error), so the DOMException
 * matches through its name, not its message.
 */
import { expect, it } from 'vitest'
import { knownReason, ToldFailure } from './known-reason'

/**
 * The name can differ, to show that status 413 alone does not mean a full account.
 */
const answered = (status: number, name = 'HttpError') =>
  Object.assign(new Error(`HTTP status ${status}`), { name, status })

it.each([
  ['device_full', new DOMException('The quota has been exceeded.', 'QuotaExceededError')],
  ['device_full', new Error('Error: Error code 10: disk I/O error')],
  ['device_full', new Error('Error code 13: database or disk is full')],
  ['device_full', new Error('write failed: ENOSPC (No space left on device)')],
  ['account_full', answered(413)],
  ['record_row_too_large', new ToldFailure('record_row_too_large')],
  [undefined, answered(500)],
  [undefined, answered(413, 'DoubanRequestError')],
  [undefined, new Error('Error code 5: database is locked')],
  [undefined, undefined],
])('says %s', (reason, error) => {
  expect(knownReason(error)).toBe(reason)
})
