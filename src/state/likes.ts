import { ofUserAtom } from './of-user'

/** Which notes the signed-in user has come to like, or to like no more, since the app's start. */
export const likeStatusAtom = ofUserAtom<Readonly<Record<string, boolean>>>({})
