import type { NoteContent } from '@/types/record'
import { atPresentHost } from '@/utils/images'
import { HtmlParse } from './draft-html'

/** A note's HTML, in whichever form it is stored; empty when it has only its plain text. */
export const noteHtml = (content: NoteContent): string =>
  atPresentHost(HtmlParse(content) || (typeof content === 'string' ? content : ''))
