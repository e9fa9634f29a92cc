import { atom } from 'jotai'
import type { TicketSeat, TicketTime } from '@/types/record'

/** What one screen leaves for the next; nothing of it is stored. */

/** Which record now stands for a catalogue's work: it was added, or was there before. */
export interface NewItemData {
  originId?: string | number
  id?: string
}

export const newItemDataAtom = atom<NewItemData>({})

/** A recognised cinema ticket that waits for its film. */
export interface ScannedTicket {
  prefillData: TicketTime & { seat?: TicketSeat }
  ossUrl: string
}

export const scanTicketAtom = atom<ScannedTicket | null>(null)
