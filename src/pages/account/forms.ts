/*
 * Describes the account forms and checks them by ordered lists of rules. A form and its
 * circumstances go into phoneRules or registerRules, which work out every condition at once;
 * firstFault then picks the first broken rule and gives its field and text. The order of a list
 * thus decides what the user is told first.
 */
import type { TextKey } from '@/i18n/i18n'
import { isPhone } from '@/utils/contact'
import { plainName } from '@/utils/plain-name'

/** Proves that a phone number is the user's. */
export interface PhoneProof {
  phone: string
  captcha: string
  code: string
}

export interface EmailForm {
  email: string
  code: string
}

export interface PhoneForm extends PhoneProof {
  password: string
  confirmation: string
}

export interface RegisterForm extends PhoneForm {
  agreed: boolean
  nickname: string
}

/** Some forms speak Chinese in every language. */
export type FaultText = TextKey | { fixed: string }

/** What is wrong with a form, and where. */
export interface Fault<Form> {
  field: keyof Form
  text: FaultText
}

/**
 * `wrong` is a finished answer and not a function, so the list has to be built anew whenever the
 * form changes.
 */
export type Rule<Form> = [field: keyof Form, wrong: boolean, text: FaultText]

/**
 * Answers null when no rule is broken, and so for an empty list, too.
 */
export function firstFault<Form>(rules: Rule<Form>[]): Fault<Form> | null {
  const broken = rules.find(([, wrong]) => wrong)
  return broken ? { field: broken[0], text: broken[2] } : null
}

/**
 * A weight and not a count of characters; exactly 20 is still allowed.
 */
const LONGEST_NICKNAME = 20

/** Latin letters count 1, Chinese characters 2. */
function weightedLength(text: string): number {
  let length = 0
  // Goes by UTF-16 units: "小明" weighs 4 and "a小" 3, while an emoji made of two units weighs 4.
  for (let i = 0; i < text.length; i += 1) length += text.charCodeAt(i) <= 128 ? 1 : 2
  return length
}

export const SHORTEST_PASSWORD = 6

/**
 * What the rules need to know and can't read from the form itself.
 */
export interface Circumstances {
  captchaIsRight: boolean
  /** The code of the SMS is only there when the form is sent. */
  withCode: boolean
}

/**
 * The empty password comes before the short one, since '' is also shorter than 6 and would
 * otherwise get the text about the length.
 */
export const phoneRules = (
  { password, confirmation, phone, code }: PhoneForm,
  { captchaIsRight, withCode }: Circumstances,
): Rule<PhoneForm>[] => [
  ['password', password === '', 'login_password_check'],
  ['password', password.length < SHORTEST_PASSWORD, 'register_password_check'],
  ['confirmation', confirmation !== password, 'register_password_check_2'],
  ['phone', !isPhone(phone), 'register_phone_check'],
  ['captcha', !captchaIsRight, 'register_verify_code_error'],
  ['code', withCode && code === '', 'register_verify_code_check'],
]

/**
 * Agreement and nickname are reported before anything from phoneRules, whose fields are all fields
 * of this form, too.
 */
export const registerRules = (
  form: RegisterForm,
  circumstances: Circumstances,
): Rule<RegisterForm>[] => [
  ['agreed', !form.agreed, 'register_policy_check'],
  ['nickname', plainName(form.nickname) === '', 'register_nickname_check'],
  ['nickname', weightedLength(form.nickname) > LONGEST_NICKNAME, 'register_nickname_check_2'],
  ...phoneRules(form, circumstances),
]
