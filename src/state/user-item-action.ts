import { atom } from 'jotai'

interface ActionButton<Key extends string> {
  key: Key
  label: string
  onPress: () => void
}

/** What the footer of a work's page offers; the page's progress publishes it. */
export interface UserItemAction {
  /** The record that it belongs to; the footer of another one does not show it. */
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
