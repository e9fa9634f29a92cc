/*
 * Checks which addresses overHttps changes and which near or non-http ones it leaves alone.
 */
import { expect, it } from 'vitest'
import { overHttps } from './over-https'

it.each([
  ['http://covers.example.com/a.jpg?x=http://b.example/', true],
  ['HTTP://covers.example', true],
  ['http://192.168.1.5/storage/a.jpg', false],
  ['http://nomra.local/storage/a.jpg', false],
  ['http://covers.example:8080/a.jpg', false],
  ['http://localhost/a.jpg', false],
  ['file:///covers/a.jpg', false],
])('%s is asked for by https: %s', (address, changes) => {
  // Only the leading scheme may change: the http inside the first address's query must stay.
  expect(overHttps(address)).toBe(changes ? address.replace(/^http/i, 'https') : address)
})
