import { atom } from 'jotai'
import type { UserItemTickets } from '@/types/record'

/** What was played last, and how far. */
export type Play = NonNullable<UserItemTickets['play']>

/** What a record says of its video when playing begins. */
export type PlayBase = Pick<UserItemTickets, 'driveId' | 'fileId' | 'play'>

interface Played {
  itemId: string
  /** What the record says until the place is written. */
  before: PlayBase
  play: Play
}

/** The last place that is on its way to the record, which shows it at once. */
export const playedAtom = atom<Played | null>(null)
