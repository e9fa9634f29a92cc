/*
 * Draws made-up cinema tickets as SVG in two layouts, one with a name before each value and one
 * with bare values. The tickets differ in how they write dates and prices, so that a reader of
 * them meets several forms. `drawTicket` picks the layout by the ticket's place in `TICKETS`.
 */
import { films } from '../works/films.js'

interface Ticket {
  film: string
  cinema: string
  hall: string
  row: string
  seat: string
  /** As it is printed. */
  time: string
  price: string
  version: string
}

/**
 * An id that isn't among the films gives an empty title instead of an error.
 */
const film = (id: number): string => films.find((film) => film.id === id)?.title ?? ''

/**
 * The first one is drawn with labels, so changing the order changes the layouts. The dates come
 * with dashes, with Chinese characters, and without a year; the prices with a sign before or a
 * word after.
 */
export const TICKETS: Ticket[] = [
  {
    film: film(222),
    cinema: '星河国际影城（滨江店）',
    hall: '7号IMAX厅',
    row: '8',
    seat: '15',
    time: '2023-01-22 19:30',
    price: '￥68.00',
    version: 'IMAX3D 国语',
  },
  {
    film: film(227),
    cinema: '海棠影城',
    hall: '3号厅',
    row: '5',
    seat: '6',
    time: '2023年09月02日 14:05',
    price: '45元',
    version: '2D 英语',
  },
  {
    film: film(218),
    cinema: '蓝鲸电影院',
    hall: '2号激光厅',
    row: '11',
    seat: '9',
    time: '12月03日 20:45',
    price: '39.9元',
    version: '2D 日语',
  },
]

/**
 * `y` is the baseline. The words are put in unescaped, so they must not contain `<` or `&`.
 */
const text = (x: number, y: number, size: number, words: string, weight = 400): string =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="${weight}">${words}</text>`

const paper = (width: number, height: number, colour: string, content: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<rect width="${width}" height="${height}" fill="${colour}"/>
<g fill="#1c1c1c" font-family="sans-serif">${content}</g>
</svg>`

/** With a name before each value, as most cinemas print them. */
function labelled({ film, cinema, hall, row, seat, time, price, version }: Ticket): string {
  // Six rows, 58 apart: the first stands at 190 and the last at 190 + 5 * 58 = 480, within the
  // height of 560. A seventh would still fit, at 538.
  const rows = [
    ['影片', film],
    ['影厅', hall],
    ['座位', `${row}排${seat}座`],
    ['时间', time],
    ['票价', price],
    ['版本', version],
  ].map(([name, value], i) => text(50, 190 + i * 58, 32, `${name}：${value}`))
  return paper(
    720,
    560,
    '#fbf7ee',
    `${text(50, 80, 40, cinema, 700)}<path d="M50 115h620" stroke="#1c1c1c" stroke-dasharray="8 6"/>${rows.join('')}`,
  )
}

/** The film in large type, everything else beneath it. */
const plain = ({ film, cinema, hall, row, seat, time, price, version }: Ticket): string =>
  paper(
    720,
    480,
    '#eef4f8',
    text(50, 70, 30, cinema) +
      text(50, 160, 58, film, 700) +
      text(50, 225, 30, version) +
      text(50, 300, 36, `${hall}　${row}排${seat}座`) +
      text(50, 365, 36, time) +
      text(50, 425, 32, price),
  )

/**
 * Compares by identity: a copy of the first ticket isn't found, gets -1 and is drawn plain.
 */
export const drawTicket = (ticket: Ticket): string =>
  TICKETS.indexOf(ticket) === 0 ? labelled(ticket) : plain(ticket)
