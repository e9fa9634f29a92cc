import type { UserInfo } from '@/state/user-info'
import type { NoteContent } from '@/types/record'
import type { SharedNote, SharedWork } from '@/types/share'
import { DateFormatter } from '@/utils/dates'
import { getImageUrl } from '@/utils/images'
import { beginningOf, formatAuthor } from '@/utils/text'
import { resolveThumb } from '@/utils/thumb'
import { noteHtml } from '@/views/notes/note-content'
import { type Slot, slotOf } from '../slot'
import { type ShareTemplate, templateOf } from '../template'

/** What a card of a note can show; what is missing is empty. */
export interface FeedShareElements {
  cover: string
  title: string
  creator: string
  /** The stars that the author gave, or null. */
  rating: number | null
  body: string
  dateText: string
  nickname: string
}

interface FeedShareTemplate extends ShareTemplate<'archive' | 'poster' | 'quote'> {
  /** The most characters of the note that it shows; 0 for all. */
  clipLimit: number
}

export const DEFAULT_FEED_SHARE_TEMPLATE_ID = 'archive'

export const FEED_SHARE_TEMPLATES: readonly [FeedShareTemplate, ...FeedShareTemplate[]] = [
  {
    id: 'archive',
    titleKey: 'share_template_archive',
    descriptionKey: 'share_template_archive_desc',
    clipLimit: 0,
  },
  {
    id: 'poster',
    titleKey: 'share_template_poster',
    descriptionKey: 'share_template_poster_desc',
    clipLimit: 90,
  },
  {
    id: 'quote',
    titleKey: 'share_template_quote',
    descriptionKey: 'share_template_quote_desc',
    clipLimit: 0,
  },
]

export const getFeedShareTemplate = (id: string): FeedShareTemplate =>
  templateOf(FEED_SHARE_TEMPLATES, id)

/** Nobody's words go out under another name: those of others bear their own, or none. */
export const signatureOf = (
  { owner, nickname }: Pick<SharedNote, 'owner' | 'nickname'>,
  user: Pick<UserInfo, 'uid' | 'nickname'>,
): string => (owner === user.uid && user.nickname) || nickname

export function buildFeedShareElements(
  note: SharedNote,
  work: SharedWork,
  nickname: string,
): FeedShareElements {
  return {
    cover: getImageUrl(work),
    title: work.title ?? '',
    creator: formatAuthor(work.author) || formatAuthor(work.publisher),
    rating: resolveThumb(work.thumb),
    body: note.content,
    dateText: DateFormatter(note.time || undefined, 'YYYY.MM.DD'),
    nickname,
  }
}

/** The note as its author has laid it out, as HTML; empty when it has only its plain text. */
export const parseRichBody = (content: NoteContent): string => noteHtml(content).trim()

type FeedShareTier = 'short' | 'medium' | 'long'

export interface FeedShareLayout {
  /** By the length of the note: the shorter, the larger its letters. */
  tier: FeedShareTier
  slots: Record<'cover' | 'title' | 'rating' | 'body' | 'date' | 'nickname', Slot>
}

const MOST_SHORT = 60
const MOST_MEDIUM = 200

function tierOf({ length }: string): FeedShareTier {
  if (length <= MOST_SHORT) return 'short'
  return length <= MOST_MEDIUM ? 'medium' : 'long'
}

const clip = (text: string, most: number): string =>
  most === 0 || text.length <= most ? text : `${beginningOf(text, most - 1)}…`

/** What a card shows of a note, and how large. */
export function getFeedShareLayout(
  id: string,
  elements: Partial<FeedShareElements> = {},
): FeedShareLayout {
  const { cover, title, rating, body = '', dateText, nickname } = elements
  const template = getFeedShareTemplate(id)
  const text = clip(body.replace(/\s+/g, ' ').trim(), template.clipLimit)
  return {
    tier: tierOf(text),
    slots: {
      cover: slotOf(template.id === 'quote' ? '' : cover),
      title: slotOf(title),
      rating: slotOf(rating),
      body: slotOf(text),
      date: slotOf(dateText),
      nickname: slotOf(nickname),
    },
  }
}
