import { EMAIL, PHONE } from '@/utils/contact'
import { Refusal } from './refusal.js'

/** What the app sends in place of a password: a hexadecimal SHA-256, cut to 31 characters. */
const DIGEST = /^[0-9a-f]{31}$/

/** Reads a body or a query: every method gives a value of its type or refuses the request. */
export class Input {
  private readonly values: Map<string, unknown>

  constructor(source: unknown) {
    if (typeof source !== 'object' || source === null || Array.isArray(source)) {
      throw new Refusal(400, 'a JSON object is expected')
    }
    this.values = new Map(Object.entries(source))
  }

  /** At most `max` characters. Only a fallback makes the field one that may be missing. */
  text(name: string, max: number, fallback?: string): string {
    const value = this.values.get(name) ?? fallback
    // SQLite would cut the text at a zero character.
    if (typeof value !== 'string' || value.length > max || value.includes('\0')) {
      throw new Refusal(400, `${name} must be a text of at most ${max} characters`)
    }
    return value
  }

  matching(name: string, max: number, pattern: RegExp, kind: string, fallback?: string): string {
    const value = this.text(name, max, fallback)
    if (!pattern.test(value)) throw new Refusal(400, `${name} must be ${kind}`)
    return value
  }

  /** In lower case: one mailbox is one account, however it is typed. */
  email(name: string): string {
    return this.matching(name, 254, EMAIL, 'an e-mail address').toLowerCase()
  }

  phone(name: string): string {
    return this.matching(name, 11, PHONE, 'a mobile number of 11 digits')
  }

  digest(name: string): string {
    return this.matching(name, 31, DIGEST, 'a password digest')
  }

  /** A whole number, in a query as digits. */
  count(name: string, min: number, max: number, fallback?: number): number {
    const value = this.values.get(name) ?? fallback
    const number = typeof value === 'string' && /^\d{1,15}$/.test(value) ? Number(value) : value
    if (typeof number !== 'number' || !Number.isInteger(number) || number < min || number > max) {
      throw new Refusal(400, `${name} must be a whole number from ${min} to ${max}`)
    }
    return number
  }

  private list(name: string, most: number, fallback?: unknown[]): unknown[] {
    const value = this.values.get(name) ?? fallback
    if (Array.isArray(value) && value.length <= most) return value
    throw new Refusal(400, `${name} must be a list of at most ${most} entries`)
  }

  texts(name: string, most: number, max: number, fallback?: string[]): string[] {
    const value = this.list(name, most, fallback)
    const entries = new Input({ ...value })
    return value.map((_, index) => entries.text(String(index), max))
  }

  objects(name: string, most: number, fallback?: object[]): Input[] {
    return this.list(name, most, fallback).map((entry) => new Input(entry))
  }

  object(name: string): Input {
    return new Input(this.values.get(name))
  }

  /** The object if there is one. */
  optional(name: string): Input | null {
    return this.values.get(name) === undefined ? null : this.object(name)
  }
}
