import type { MovieTicketRecognition, TextBlock } from '@/types/recognition'
import { isCalendarDay } from '@/utils/dates'
import { formatDateKey } from '@/utils/days'

/** What stands beside each other, from left to right, and how large it is printed. */
interface Row {
  text: string
  height: number
}

function rowsOf(blocks: TextBlock[]): Row[] {
  const rows: TextBlock[][] = []
  for (const block of [...blocks].sort((a, b) => a.location.top - b.location.top)) {
    const { top, height } = block.location
    const middle = top + height / 2
    const row = rows.find(([{ location: first }]) => {
      return middle > first.top && middle < first.top + first.height
    })
    if (row) row.push(block)
    else rows.push([block])
  }
  return rows.map((row) => ({
    text: row
      .sort((a, b) => a.location.left - b.location.left)
      .map(({ words }) => words.trim())
      .join(' '),
    height: Math.max(...row.map(({ location }) => location.height)),
  }))
}

/** What is read wrongly again and again. */
const MENDS: [RegExp, string][] = [
  [/[1l|I]\s*MAX/gi, 'IMAX'],
  [/[￥兰半羊芊]\s*(?=\d+\.\d\d(?!\d))/g, '¥'],
  [/(?<=价\s*[:：;；.]?\s*)(?=\d)/g, '¥'],
  [/(?<=\d)[^\s\d号楼A-Z](?=(?:IMAX|VIP|激光|杜比|巨幕)?厅)/g, '号'],
  [/[（(〈《<[【]\s*([^）〉》>)\]】]*店)\s*[）〉》>)\]】]/g, '（$1）'],
  [/(?<=\d)\s*[：;；]\s*(?=\d\d(?!\d))/g, ':'],
]

const mend = (text: string): string =>
  MENDS.reduce((text, [wrong, right]) => text.replace(wrong, right), text).trim()

/** The name before a value, and the signs between them. */
const LABEL =
  /^(?:影片|片名|电影|影院|影城|影厅|厅号|座位|座号|时间|日期|场次|放映|票价|价格|版本|制式|语言)(?:名称|时间)?\s*[:：;；.,]*\s*(?=\S)/
const FILM_LABEL = /^(?:影[^厅院城\s]|片名|电影)(?:名称)?[\s:：;；.,]+/

const CINEMA = /[^\s:：]*(?:影城|(?<!杜比)影院|影都|剧院)(?:\s*（[^）]*）)?/
const HALL = /(?!影厅)(?:(?:VIP|IMAX)?\d{1,2}号?\p{L}{0,10}|\p{L}{1,10})厅/u
const SEAT = /(\d{1,2}|[A-Z])\s*排\s*(\d{1,3}|[A-Z])\s*[座号]/
const PRICE = /[¥￥]\s*(\d{1,4}(?:\.\d{1,2})?)|(\d{1,4}(?:\.\d{1,2})?)\s*元/
const FORMAT = /(IMAX|CINITY|杜比影院|中国巨幕)?\s*([23])\s*D(?![a-z])/i
const LANGUAGE = /(普通话|国语|粤语|英语|日语|韩语|原版|中文)(?!字幕)/
const FULL_DATE = /(?<!\d)(20\d\d)\s*[-年./]\s*(\d{1,2})\s*[-月./]\s*(\d{1,2})(?!\d)/
const DATE = /(?<!\d)(\d{1,2})\s*[-月]\s*(\d{1,2})(?!\d)/
const CLOCK = /(?<![\d:])([01]?\d|2[0-3]):([0-5]\d)(?![\d:])/
/** When the ticket was sold or printed. */
const OTHER_TIME = /打印|出票|售票|购票|取票|下单/

/** Without a year on the ticket the nearest one: people keep tickets of the last weeks. */
function dateOf(text: string, now: number): string | undefined {
  const [, printed, ...full] = FULL_DATE.exec(text) ?? []
  const [month, day] = (printed ? full : (DATE.exec(text)?.slice(1) ?? [])).map(Number)
  const year = new Date(now).getFullYear()
  const [nearest] = (printed ? [Number(printed)] : [year, year - 1, year + 1])
    .filter((year) => isCalendarDay(year, month, day))
    .map((year) => new Date(year, month - 1, day))
    .sort((a, b) => Math.abs(a.getTime() - now) - Math.abs(b.getTime() - now))
  return nearest && formatDateKey(nearest)
}

/** A day alone says nothing about the hour, which the user is asked for then. */
function timeOf(texts: string[], now: number): string | undefined {
  const text = texts.filter((text) => !OTHER_TIME.test(text)).join(' ')
  const date = dateOf(text, now)
  const [, hour, minute] = CLOCK.exec(text) ?? []
  return date && hour ? `${date} ${hour.padStart(2, '0')}:${minute}` : undefined
}

const OTHERS = [CINEMA, HALL, SEAT, PRICE, CLOCK, FULL_DATE, DATE, LANGUAGE, OTHER_TIME]

/** "(国语2D)" behind a name. */
const withoutEdition = (text: string): string =>
  text.replace(/[（(][^（()）]*[)）]/g, (note) =>
    FORMAT.test(note) || LANGUAGE.test(note) ? '' : note,
  )

const isName = (text: string): boolean => /[\p{Script=Han}]{2}|[a-z]{2}/iu.test(text)

/** It has its name before it, or is what is printed largest beside all that is known. */
function filmOf(printed: Row[]): string | undefined {
  const rows = printed.map(({ text, height }) => ({ text: withoutEdition(text), height }))
  const named = rows.find(({ text }) => FILM_LABEL.test(text))
  const [largest] = rows
    .filter(({ text }) => isName(text) && !LABEL.test(text))
    .filter(({ text }) => !OTHERS.some((pattern) => pattern.test(text)))
    .sort((a, b) => b.height - a.height)
  const film = (named?.text.replace(FILM_LABEL, '') ?? largest?.text)
    ?.replace(/[《》〈〉]/g, '')
    .replace(FORMAT, '')
    .trim()
  return film || undefined
}

/** Reads the lines of a cinema ticket; null when they are something else. */
export function readTicket(blocks: TextBlock[], now: number): MovieTicketRecognition | null {
  const rows = rowsOf(blocks).map(({ text, height }) => ({ text: mend(text), height }))
  const texts = rows.map(({ text }) => text.replace(LABEL, ''))
  const find = (pattern: RegExp): string[] =>
    texts.map((text) => pattern.exec(text)).find((match) => match) ?? []

  const [cinema] = find(CINEMA)
  const [hall] = find(HALL)
  const [, row, seat] = find(SEAT)
  const [, yuan, amount] = find(PRICE)
  const price = yuan ?? amount
  const time = timeOf(texts, now)
  const isTicket = [cinema, hall, seat, price, time].filter((value) => value).length >= 2
  if (!isTicket) return null

  const [, screen = '', depth] = find(FORMAT)
  const [, movieLanguage] = find(LANGUAGE)
  return {
    filmName: filmOf(rows),
    cinema,
    hall,
    price: price ? Number(price) : undefined,
    row,
    seat,
    movieType: depth && `${screen.toUpperCase()}${depth}D`,
    movieLanguage,
    time,
  }
}
