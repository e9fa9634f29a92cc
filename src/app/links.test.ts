import { expect, test } from 'vitest'
import { readLink } from './links'

const share = (content: unknown) => encodeURIComponent(JSON.stringify(content))
const text = { item: null, shareType: 'text/plain', value: '50% off & more' }

test.each([
  ['nomra://calendar', { kind: 'calendar' }],
  ['NMWIDGET://CALENDAR?day=1', { kind: 'calendar' }],
  ['nomra://calendarx', null],
  [`nomra://share?${share(text)}`, { kind: 'share', value: text.value }],
  [`Share://${share(text)}`, { kind: 'share', value: text.value }],
  [`share://${share({ ...text, shareType: 'image/png' })}`, null],
  [`nomra://share?${share({ shareType: 'text' })}`, null],
  ['nomra://share?%7Bbroken', null],
  ['Share://%E0%A4%A', null],
  ['Share://null', null],
  ['https://example.com', null],
])('%s', (link, meaning) => {
  expect(readLink(link)).toEqual(meaning)
})
