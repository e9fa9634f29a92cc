import { convertRecordToTicket } from '@/db/conversions'
import type { ScannedTicket } from '@/state/hand-over'
import type { Ticket, TicketTime, UserItem } from '@/types/record'
import { normalizeHexColor } from '@/utils/colors'
import { dayjs } from '@/utils/dayjs'
import { DEFAULT_FORMAT, plainNumber } from './seats-and-formats'
import type { TicketFields } from './TicketStub'
import { DEFAULT_BG_COLOR } from './ticket-looks'

/** A ticket while it is filled in. */
export interface TicketForm {
  film: Partial<UserItem> | null
  format: { language: string; type: string } | null
  cinema: string
  hall: string
  seat: { row: string; seat: string } | null
  /** ISO text, or as it was recognised; empty for none. */
  time: string
  price: string
  bgColor: string
  bgType: 'cover' | 'color'
  /** The address of the ticket's photo, or the path of a picked one. */
  photo: string
}

export const NEW_TICKET: TicketForm = {
  film: null,
  format: null,
  cinema: '',
  hall: '',
  seat: null,
  time: '',
  price: '',
  bgColor: DEFAULT_BG_COLOR,
  bgType: 'cover',
  photo: '',
}

export function formOf(ticket: Ticket): TicketForm {
  const { item, seat, movieType, cinema, hall, time, price, bgColor, bgType, scanImage } =
    convertRecordToTicket(ticket)
  const { language = '', type = '' } = movieType
  return {
    film: item,
    format: language || type ? { language, type } : null,
    cinema: cinema ?? '',
    hall: hall ?? '',
    seat: seat.row || seat.seat ? { row: seat.row ?? '', seat: seat.seat ?? '' } : null,
    time: time ?? '',
    // Other versions stored a number.
    price: String(price ?? ''),
    bgColor: normalizeHexColor(bgColor) ?? DEFAULT_BG_COLOR,
    bgType,
    photo: scanImage,
  }
}

/** A text without a year would be read as one of another year. */
const isShowTime = (text: string): boolean => /^\d{4}\D/.test(text) && dayjs(text).isValid()

/** What was read off a photographed ticket; the rest stays. */
export function withScanned(form: TicketForm, { prefillData, ossUrl }: ScannedTicket): TicketForm {
  const { cinema, hall, price, row, seat, movieType, movieLanguage, time } = prefillData
  return {
    ...form,
    cinema: cinema || form.cinema,
    hall: hall || form.hall,
    price: price ? String(price) : form.price,
    seat: row && seat ? { row: plainNumber(row), seat: plainNumber(seat) } : form.seat,
    format:
      movieType || movieLanguage
        ? {
            type: movieType || DEFAULT_FORMAT.type,
            language: movieLanguage || DEFAULT_FORMAT.language,
          }
        : form.format,
    time: time && isShowTime(time) ? time : form.time,
    photo: ossUrl || form.photo,
  }
}

export const NO_FILM = '请选择影片'

/**
 * The first thing that a ticket still lacks, as the user is told; undefined when it has all. A stored one
 * keeps its film, even one that is no record any more: there is no other to choose.
 */
export function missingIn(
  { film, cinema, seat, time }: TicketForm,
  isStored = false,
): string | undefined {
  if (!(isStored ? film : film?.id)) return NO_FILM
  if (!cinema.trim()) return '请输入影院'
  if (!seat) return '请选择座位'
  return time ? undefined : '请选择观影时间'
}

export const stubOf = ({ film, seat, format, photo, ...fields }: TicketForm): TicketFields => ({
  ...fields,
  item: film,
  seat: seat ?? {},
  movieType: format ?? {},
  scanImage: photo,
})

type StoredForm = Required<{
  [K in 'detail' | 'info' | 'ticketTime']: Required<Ticket[K]>
}>

/** The ticket as it is stored. The store compares texts, so the members always come in this order. */
export const storedForm = (form: TicketForm): StoredForm => ({
  detail: { scanImage: form.photo },
  info: { row: form.seat?.row ?? '', seat: form.seat?.seat ?? '' },
  ticketTime: {
    date: form.time,
    cinema: form.cinema,
    hall: form.hall,
    price: form.price,
    bgColor: normalizeHexColor(form.bgColor) ?? DEFAULT_BG_COLOR,
    bgType: form.bgType,
    movieType: form.format?.type ?? '',
    movieLanguage: form.format?.language ?? '',
  },
})

type Columns = Pick<Ticket, 'detail' | 'info' | 'ticketTime'>

/**
 * Puts what the user has changed in the form into the stored ticket. What another device has changed
 * there meanwhile stays.
 */
export function changesOf(opened: TicketForm, form: TicketForm) {
  const [before, after] = [storedForm(opened), storedForm(form)]
  const names = Object.keys(after.ticketTime) as (keyof TicketTime)[]
  const changed = names.filter((name) => after.ticketTime[name] !== before.ticketTime[name])
  const { row, seat } = after.info
  return ({ ticketTime }: Columns): Partial<Columns> => ({
    ...(after.detail.scanImage !== before.detail.scanImage && { detail: after.detail }),
    // A row of one seat and the number of another would be a third one.
    ...((row !== before.info.row || seat !== before.info.seat) && { info: after.info }),
    ...(changed.length > 0 && {
      ticketTime: {
        ...ticketTime,
        ...Object.fromEntries(changed.map((name) => [name, after.ticketTime[name]])),
      },
    }),
  })
}
