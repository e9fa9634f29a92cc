/** A mobile number of mainland China. */
export const PHONE = /^1[3-9]\d{9}$/
export const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/

export const isPhone = (text: string): boolean => PHONE.test(text)
export const isEmail = (text: string): boolean => EMAIL.test(text)
