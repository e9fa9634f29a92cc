import { useRef, useState } from 'react'
import { moveRow } from '@/kit/lists/sorting'
import { equalValue } from '@/works/entry-fields'
import { boxText, type Member, namesOf, namesOfText } from './names'

/** The names of a credit while their sheet is open: as rows, or as the text of one box. */
export function useMembers(value: readonly string[], apply: (names: string[]) => void) {
  const lastId = useRef(value.length)
  const [members, setMembers] = useState<Member[]>(() =>
    // An empty list begins with a row to type in.
    value.length > 0 ? value.map((text, id) => ({ id, text, known: text })) : [{ id: 0, text: '' }],
  )
  const [paste, setPaste] = useState<string | null>(null)
  const [removed, setRemoved] = useState<{ member: Member; index: number } | null>(null)
  const applied = useRef<readonly string[]>(value)

  const report = (names: string[]) => {
    if (equalValue(names, applied.current)) return
    applied.current = names
    apply(names)
  }
  const update = (next: Member[]) => {
    setMembers(next)
    report(namesOf(next))
  }
  const at = (id: number) => members.findIndex((member) => member.id === id)

  return {
    members,
    paste,
    canUndo: removed !== null,
    names: paste === null ? namesOf(members) : namesOfText(paste, members),
    edit: (id: number, text: string) =>
      update(members.map((member) => (member.id === id ? { ...member, text } : member))),
    move: (id: number, by: 1 | -1) => update(moveRow(members, at(id), at(id) + by)),
    remove: (id: number) => {
      const index = at(id)
      setRemoved({ member: members[index], index })
      update(members.toSpliced(index, 1))
    },
    undo: () => {
      if (removed) update(members.toSpliced(removed.index, 0, removed.member))
      setRemoved(null)
    },
    /** Answers the new row's id. */
    add: (index = members.length): number => {
      lastId.current += 1
      update(members.toSpliced(index, 0, { id: lastId.current, text: '' }))
      return lastId.current
    },
    type: (text: string) => {
      setPaste(text)
      report(namesOfText(text, members))
    },
    switchMode: () => {
      setRemoved(null)
      if (paste === null) {
        setPaste(boxText(members))
        return
      }
      setPaste(null)
      if (paste === boxText(members)) return
      const names = namesOfText(paste, members)
      update(
        names.map((text) => {
          lastId.current += 1
          return { id: lastId.current, text, known: text }
        }),
      )
    },
  }
}
