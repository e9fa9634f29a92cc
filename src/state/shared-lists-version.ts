import { atom } from 'jotai'

/** Grows when the user has made, changed, left or deleted a shared list. */
export const sharedListsVersionAtom = atom(0)
