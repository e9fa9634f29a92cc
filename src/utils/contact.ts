/** A mobile number of mainland China. */
export const PHONE = /^1[3-9]\d{9}$/
/** Signs that steer a screen instead of showing on it belong into no address. */
export const EMAIL = /^[^\s@\p{Cc}\p{Cf}]+@[^\s@\p{Cc}\p{Cf}]+\.[^\s@\p{Cc}\p{Cf}]+$/u

export const isPhone = (text: string): boolean => PHONE.test(text)
export const isEmail = (text: string): boolean => EMAIL.test(text)

/** A number alone, as it may come from an address book: "+86 139 0000 0000". */
export const phoneDigits = (text: string): string => text.replace(/\D/g, '').replace(/^(00)?86/, '')

/** What somebody signs in with, as the server knows it. */
export function accountName(typed: string): string {
  const name = typed.trim()
  const phone = phoneDigits(name)
  return isPhone(phone) && /^[\d\s+-]+$/.test(name) ? phone : name
}
