/*
 * Checks which fault a registration reports first, and which rules hold when an SMS is asked for.
 * Each case changes a few fields of a form without faults, so the expected text comes from that
 * change alone.
 */
import { expect, test } from 'vitest'
import { firstFault, phoneRules, registerRules } from './forms'

const right = {
  agreed: true,
  nickname: '小明',
  password: '123456',
  confirmation: '123456',
  phone: '13800138000',
  captcha: 'abcd',
  code: '123456',
}
const sent = { captchaIsRight: true, withCode: true }

// The limits of a nickname are tried on both sides: ten Chinese characters weigh 20 and pass,
// eleven weigh 22 and don't; 20 Latin letters pass, 21 don't. The last case breaks three rules and
// gets the text of the first. `undefined` stands for no fault, as firstFault then answers null.
test.each([
  [{}, undefined],
  [{ nickname: '一二三四五六七八九十' }, undefined],
  [{ nickname: '一二三四五六七八九十一' }, 'register_nickname_check_2'],
  [{ nickname: 'abcdefghijklmnopqrst' }, undefined],
  [{ nickname: 'abcdefghijklmnopqrstu' }, 'register_nickname_check_2'],
  [{ nickname: '  ' }, 'register_nickname_check'],
  [{ password: '', confirmation: '' }, 'login_password_check'],
  [{ password: '12345', confirmation: '12345' }, 'register_password_check'],
  [{ confirmation: '123456 ' }, 'register_password_check_2'],
  [{ phone: '12800138000' }, 'register_phone_check'],
  [{ phone: '1380013800' }, 'register_phone_check'],
  [{ code: '' }, 'register_verify_code_check'],
  [{ agreed: false, nickname: '', phone: '' }, 'register_policy_check'],
])('a registration with %o: %s', (change, fault) => {
  expect(firstFault(registerRules({ ...right, ...change }, sent))?.text).toBe(fault)
})

test('an SMS is asked for with everything but its own code', () => {
  const form = { ...right, code: '' }
  const faultWith = (captchaIsRight: boolean) =>
    firstFault(phoneRules(form, { captchaIsRight, withCode: false }))
  // The empty code is no fault while `withCode` is false; a wrong captcha still is.
  expect(faultWith(true)).toBeNull()
  expect(faultWith(false)?.field).toBe('captcha')
})
