/** Plain http is for what is near: a number, a port, a bare name. iOS would refuse it to all others. */
export const overHttps = (address: string): string =>
  address.replace(/^http:(?=\/\/[^/:?#]+\.(?!local\b)[a-z]{2,}(?:[/?#]|$))/i, 'https:')
