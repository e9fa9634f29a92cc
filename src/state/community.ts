import { ofUserAtom } from './of-user'

/** How many comments notes have, as their pages have counted last; cards elsewhere follow. */
export const commentCountsAtom = ofUserAtom<Readonly<Record<string, number>>>({})

/** Notes that the user has deleted: the server still lists them until the next sync. */
export const deletedNotesAtom = ofUserAtom<ReadonlySet<string>>(new Set())

/** Which platform accounts the user has come to follow, or to follow no more. */
export const platformFollowsAtom = ofUserAtom<Readonly<Record<string, boolean>>>({})

/** Whether the discover tab shows posts, or first which accounts there are to follow. */
export const discoverModeAtom = ofUserAtom<'guide' | 'feed'>('guide')

/** The account that publishes the public rankings; null until it is found. */
export const publicRankAccountIdAtom = ofUserAtom<string | null>(null)
