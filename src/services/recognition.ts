import type { MovieTicketRecognition, TextBlock } from '@/types/recognition'
import type { Envelope } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { expectAnswer, post } from './client'
import { countOf, membersOf, rowsOf } from './members'

/** A full page takes the server some seconds, and others may be before it. */
const PATIENCE_MS = 60_000

function readBlock(row: Fields): TextBlock {
  const { left, top, width, height } = membersOf(row.location)
  return {
    words: textOf(row.words),
    location: {
      left: countOf(left),
      top: countOf(top),
      width: countOf(width),
      height: countOf(height),
    },
  }
}

/** The lines of text in a picture (Base64), in reading order; none on any failure. */
export async function getOCRText(image: string, signal?: AbortSignal): Promise<TextBlock[]> {
  const answer = await post<Envelope>(
    'recognition/text',
    { image },
    { timeout: PATIENCE_MS, signal },
  ).catch(() => null)
  return answer?.code === 200 ? rowsOf(answer.data).map(readBlock) : []
}

const priceOf = (value: unknown): number | string | undefined =>
  typeof value === 'number' && Number.isFinite(value) ? value : textOf(value) || undefined

/** What stands on an uploaded ticket; null when it is no ticket. A failed request rejects. */
export async function recognizeMovieTicket(
  image_url: string,
  signal?: AbortSignal,
): Promise<MovieTicketRecognition | null> {
  const answer = expectAnswer(
    await post<Envelope>(
      'recognition/movie-ticket',
      { image_url },
      { timeout: PATIENCE_MS, signal },
    ),
  )
  if (answer.code !== 200 || !answer.data) return null
  const ticket = membersOf(answer.data)
  const text = (name: string) => textOf(ticket[name]) || undefined
  return {
    filmName: text('filmName'),
    cinema: text('cinema'),
    hall: text('hall'),
    price: priceOf(ticket.price),
    row: text('row'),
    seat: text('seat'),
    movieType: text('movieType'),
    movieLanguage: text('movieLanguage'),
    time: text('time'),
  }
}
