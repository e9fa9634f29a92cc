import { expect, test } from 'vitest'
import { readTicket } from './movie-ticket.js'

/** Lines beneath each other; "#" stands before large print. */
const read = (lines: string[], today = '2026-12-31') =>
  readTicket(
    lines.map((line, i) => ({
      words: line.replace('#', ''),
      location: { left: 0, top: i * 100, width: 400, height: line.startsWith('#') ? 60 : 30 },
    })),
    new Date(`${today}T12:00`).getTime(),
  )

const SHOW = ['星河影城', '3号厅 5排6座']

test.each([
  [
    'names before the values, and what is always misread',
    ['星河国际影城〈滨江店)', '影片;流浪地球2', '影厅:7与1MAX厅', '座位:8排15座', '票价:兰68.00'],
    {
      cinema: '星河国际影城（滨江店）',
      filmName: '流浪地球2',
      hall: '7号IMAX厅',
      row: '8',
      seat: '15',
      price: 68,
    },
  ],
  [
    'no names: the film is what is largest',
    [...SHOW, '欢迎观影', '#《奥本海默》', 'IMAX 3D 英语 中文字幕', '45元'],
    { filmName: '奥本海默', movieType: 'IMAX3D', movieLanguage: '英语', price: 45 },
  ],
  [
    'the hour of the show, not of the sale',
    [...SHOW, '出票时间:2024-04-30 08:11:02', '2024年5月3日 周五 19：05'],
    { time: '2024-05-03 19:05' },
  ],
  [
    'the edition behind the name, and screens that are called like a cinema',
    ['杜比影院2D', ...SHOW.slice(0, 1), '#哪吒之魔童闹海（国语 2D）', 'VIP1厅 5排6座', '￥59.9'],
    { filmName: '哪吒之魔童闹海', cinema: '星河影城', hall: 'VIP1厅', price: 59.9 },
  ],
  ['a bare price', [...SHOW, '票价：42.50 服务费：3元'], { price: 42.5 }],
  [
    'seats with letters, and names that lie apart from their values',
    ['星河影城(江北店)', '影厅', 'VIP厅 A排12号'],
    { cinema: '星河影城（江北店）', hall: 'VIP厅', row: 'A', seat: '12' },
  ],
])('reads %s', (_name, lines, ticket) => {
  expect(read(lines)).toMatchObject(ticket)
})

test.each([
  ['12月28日 20:45', '2027-01-05', '2026-12-28 20:45'],
  ['01-02 09:15', '2026-12-30', '2027-01-02 09:15'],
  ['限1-2人 2024/5/3 10:00', '2026-12-31', '2024-05-03 10:00'],
  ['2023/2/29 10:00', '2026-12-31', undefined],
  ['2026-05-03', '2026-12-31', undefined],
  ['19:05', '2026-12-31', undefined],
])('%s, read on %s, is %s', (line, today, time) => {
  expect(read([...SHOW, line], today)?.time).toBe(time)
})

test('leaves out what is not there, and takes nothing else for a ticket', () => {
  expect(JSON.parse(JSON.stringify(read(SHOW)))).toEqual({
    cinema: '星河影城',
    hall: '3号厅',
    row: '5',
    seat: '6',
  })
  expect(read(['他在影院门口等到 19:05，', '把 45 年的信读完。'])).toBeNull()
  expect(read([])).toBeNull()
})
