import { atom } from 'jotai'
import type { UserItemTickets } from '@/types/record'

interface Played {
  itemId: string
  /** What the record says until the place is written. */
  before: Pick<UserItemTickets, 'driveId' | 'fileId' | 'play'>
  play: NonNullable<UserItemTickets['play']>
}

/** The last place that is on its way to the record, which shows it at once. */
export const playedAtom = atom<Played | null>(null)
