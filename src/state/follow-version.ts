import { atom } from 'jotai'

/** Grows with every follow and unfollow; lists that loaded under an older value load again. */
export const followVersionAtom = atom(0)
