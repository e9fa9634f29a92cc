import { splitCredits } from '@/works/entry-fields'

/** One row of a list of names. */
export interface Member {
  id: number
  text: string
  /** Stays one name while the text is this, whatever separators are in it. */
  known?: string
}

const namesOfMember = ({ text, known }: Member): string[] =>
  text === known ? [text.trim()].filter(Boolean) : splitCredits(text)

export const namesOf = (members: readonly Member[]): string[] => members.flatMap(namesOfMember)

export const boxText = (members: readonly Member[]): string =>
  members.map(({ text }) => text).join('\n')

/** The names of a pasted text, one or more on a line. Lines that were names before stay so. */
export function namesOfText(text: string, members: readonly Member[]): string[] {
  const known = new Set(
    members.flatMap((member) => (member.text === member.known ? member.text : [])),
  )
  return text
    .split(/\r?\n/)
    .flatMap((line) =>
      namesOfMember({ id: 0, text: line, known: known.has(line) ? line : undefined }),
    )
}
