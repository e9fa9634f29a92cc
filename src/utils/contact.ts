/** A mobile number of mainland China. */
export const PHONE = /^1[3-9]\d{9}$/
/** Signs that steer a screen instead of showing on it belong into no address. */
export const EMAIL = /^[^\s@\p{Cc}\p{Cf}]+@[^\s@\p{Cc}\p{Cf}]+\.[^\s@\p{Cc}\p{Cf}]+$/u

export const isPhone = (text: string): boolean => PHONE.test(text)
export const isEmail = (text: string): boolean => EMAIL.test(text)
