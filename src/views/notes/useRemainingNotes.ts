import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { deletedNotesAtom } from '@/state/community'

/** A list of the server's without the notes that the user has deleted since the app's start. */
export function useRemainingNotes<T extends { id: string }>(notes: readonly T[]): readonly T[] {
  const deleted = useAtomValue(deletedNotesAtom)
  return useMemo(() => notes.filter(({ id }) => !deleted.has(id)), [notes, deleted])
}
