import { atom } from 'jotai'
import type { ItemType } from '@/types/item'
import type { MovieTicketRecognition } from '@/types/recognition'
import type { UserItemWithInfo } from '@/types/record'
import type { SharedListDetail, SharedListForm, SharedListMember } from '@/types/shared-list'
import type { WorkIdentity } from '@/utils/same-work'

// What one screen leaves for the next; nothing of it is stored. Pickers hand their result back to the
// screen that asked instead: see `handBack`.

/** Which record now stands for a catalogue's work: it was added, or was there before. */
interface NewItemData {
  /** The work's id where it was found. */
  originId?: string | number
  work?: WorkIdentity
  id?: string
}

export const newItemDataAtom = atom<NewItemData>({})

/** A recognised cinema ticket that waits for its film. */
export interface ScannedTicket {
  prefillData: MovieTicketRecognition
  ossUrl: string
}

export const scanTicketAtom = atom<ScannedTicket | null>(null)

/** The members of the shared list that is being edited. */
export const sharedListMembersAtom = atom<readonly SharedListMember[]>([])

/** What the user has just made of a shared list: its page shows that before the server tells so. */
interface SharedListChange extends Partial<Pick<SharedListDetail, 'items' | 'members'>> {
  id: string
  form?: Partial<SharedListForm>
}

export const sharedListChangeAtom = atom<SharedListChange>({ id: '' })

/** The works that the list of the record showed last; posters are made of them. */
export const personalItemAtom = atom<readonly UserItemWithInfo[]>([])

// Two values that are only looked up, at a touch: no screen follows them.

/** The type on which a search begins: the one that Home shows. */
export const SearchContext: { current: ItemType } = { current: 1 }

/** True while Home's tabs are swiped; rows ignore taps meanwhile. */
export const TouchContext = { current: false }

interface ActionButton<Key extends string> {
  key: Key
  label: string
  onPress: () => void
}

/** What the footer of a work's page offers; the page's progress publishes it. */
export interface UserItemAction {
  /** The id by which the work's page was opened; the footer of another one does not show it. */
  itemId: string
  mode: 'normal' | 'progress' | 'finished' | 'archived'
  /** The total is -1 for a round without an end. */
  progress: { step: number; totalStep: number; unit: string; infinity: boolean } | null
  primary: ActionButton<'start' | 'end' | 'again' | 'recover'> | null
  secondary: ActionButton<'mode'> | null
  steppers: {
    onBack: () => void
    onForward: () => void
    onSave: () => void
    saveEnabled: boolean
  } | null
  onEditProgress: (() => void) | null
}

export const emptyItemAction: UserItemAction = {
  itemId: '',
  mode: 'normal',
  progress: null,
  primary: null,
  secondary: null,
  steppers: null,
  onEditProgress: null,
}

export const userItemActionAtom = atom(emptyItemAction)
