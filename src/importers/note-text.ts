import { escapeHtml } from '@/utils/text'

/** The lines that say something, trimmed. */
export const linesOf = (text: string): string[] =>
  text
    .split(/[\r\n]+/)
    .map((line) => line.trim())
    .filter(Boolean)

/** A plain text in the two forms that a note has; both are empty when it says nothing. */
export function noteOf(text: string): { content: string; contentJSON: string } {
  const lines = linesOf(text)
  return {
    content: lines.join('\n'),
    contentJSON: lines.map((line) => `<p>${escapeHtml(line)}</p>`).join(''),
  }
}
