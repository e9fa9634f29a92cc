/** What a note may use an address for; each as the address that it then has. */
interface Uses {
  link?: string
  page?: string
  picture?: string
}

const forAll = (address: string): Uses => ({ link: address, page: address, picture: address })

const REFUSED = [
  'javascript:alert(1)',
  ' java\nscript:alert(1)',
  '&#106;avascript:alert(1)',
  'javascript:alert(1)//https://example.com',
  'data:text/html,<script>alert(1)</script>',
  'data:image/svg+xml;base64,PHN2Zz4=',
  'blob:https://example.com/a',
  'file:///data/app.db',
  'intent://x#Intent;end',
  'nomra://share',
  '/api/token',
  'https://',
  'https:// example.com',
]

/** Addresses as they stand in a note's HTML. The reader and the editor must judge them alike. */
export const ADDRESSES: readonly (readonly [string, Uses])[] = [
  ['https://example.com/a?b=1&amp;c=2', forAll('https://example.com/a?b=1&c=2')],
  ['HTTP://example.com', forAll('HTTP://example.com')],
  [' //example.com/a.png ', forAll('https://example.com/a.png')],
  ['mailto:a@example.com', { link: 'mailto:a@example.com' }],
  ['data:image/png;base64,AAAA', { picture: 'data:image/png;base64,AAAA' }],
  ...REFUSED.map((written) => [written, {}] as const),
]

/** A note that uses the address for everything. */
export const noteWith = (written: string): string =>
  `<p><a href="${written}">a</a></p><img src="${written}"><iframe src="${written}"></iframe>`
