import type { Feed } from '@/types/record'

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** Text as HTML that shows it letter by letter. */
export const escapeHtml = (text: string): string =>
  text.replace(/[&<>"]/g, (sign) => ENTITIES[sign] ?? sign)

/** The editor's page parts paragraphs by two line breaks, stored text by one. */
export const joinParagraphs = (text: string): string => text.replaceAll('\n\n', '\n')

/** What the editor shows of a note; one without rich content still has its text. */
export function noteHtml({ contentJSON, content }: Pick<Feed, 'contentJSON' | 'content'>): string {
  return (typeof contentJSON === 'string' && contentJSON) || escapeHtml(content)
}
