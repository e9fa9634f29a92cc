/** Phones refuse plain http, save to what is near: a number, a port, a bare name. */
export const overHttps = (address: string): string =>
  address.replace(/^http:(?=\/\/[^/:?#]+\.(?!local\b)[a-z]{2,}(?:[/?#]|$))/i, 'https:')
