import { expect, test } from 'vitest'
import { readPng } from './png'

const START = 'iVBORw0KGgoAAAANSUhEUgAAAAMAAAAD'

/** The same picture in each of the ways to pack a line. */
test.each([
  [
    'as it is',
    'CAYAAABWKLW/AAAAMklEQVR4AQEnANj/AAD/AP8c9lv+OO22/QBU5BH8cNts+4zSx/oAqMki+cTAffjgt9j3tAIYQ64Xme4AAAAASUVORK5CYII=',
  ],
  [
    'by the left neighbour',
    'CAYAAABWKLW/AAAAMklEQVR4AQEnANj/AQD/AP8c91v/HPdb/wFU5BH8HPdb/xz3W/8BqMki+Rz3W/8c91v/kCUVYfn3OWYAAAAASUVORK5CYII=',
  ],
  [
    'by the line above',
    'CAYAAABWKLW/AAAAMElEQVR4AQXBMREAIAwDwF4cZEcIQrLhE0cZWdlC+Ud19bjrzbMDmZEZmYHMyIzMfJRHFPLWg8QlAAAAAElFTkSuQmCC',
  ],
  [
    'by all of them',
    'CAYAAABWKLW/AAAALElEQVR4AQXBsREAMAgDMQoWcO+x6Jg/M7jiPlIXhbM4S8/TOcIRPU/nCEd8gdcT/82tIGMAAAAASUVORK5CYII=',
  ],
  [
    'in wide samples',
    'EAYAAAAGuGn8AAAAQElEQVR4AQXBsQ2AQBADwf3IMbkjaiJzg7RCH/RwQkLyzyxUocoMoZghlHXp1aFfZgjFDKGsW49OfTJDKGYIZQMaRRW1JhMr/AAAAABJRU5ErkJggg==',
  ],
])('a picture packed %s', (_, rest) => {
  const pixels = Array.from({ length: 9 }, (_, i) => [28 * i, 255 - 9 * i, (91 * i) % 256, 255 - i])
  expect([...(readPng(Buffer.from(START + rest, 'base64')) ?? [])]).toEqual(pixels.flat())
})

test('without transparency, by the mean of the neighbours', () => {
  const rest =
    'CAIAAADZSiLoAAAAJklEQVR4AWNm+M8gUx6tVdTJHJIqaPHOzOKdGXNduJTFOzOLd2YAkRcKRVw2h+wAAAAASUVORK5CYII='
  const pixels = readPng(Buffer.from(START + rest, 'base64'))
  expect([...(pixels ?? [])].slice(-4)).toEqual([224, 183, 216, 255])
})
