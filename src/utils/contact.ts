/** Whether it is a mobile number of mainland China. */
export const isPhone = (text: string): boolean => /^1[3456789]\d{9}$/.test(text)

export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)
