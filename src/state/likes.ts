import { atom } from 'jotai'
import { userInfoAtom } from './user-info'

type Likes = Readonly<Record<string, boolean>>

const NONE: Likes = {}

const likesAtom = atom<{ uid: string; likes: Likes }>({ uid: '', likes: NONE })

/** Which notes the signed-in user has come to like, or to like no more, since the app's start. */
export const likeStatusAtom = atom(
  (get) => {
    const { uid, likes } = get(likesAtom)
    return uid === get(userInfoAtom).uid ? likes : NONE
  },
  (get, set, likes: Likes) => set(likesAtom, { uid: get(userInfoAtom).uid, likes }),
)
