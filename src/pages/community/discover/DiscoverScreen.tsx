/*
 * Chooses between the feed and the guide to accounts, once the accounts have been loaded. The mode
 * sits in an atom, which each load sets anew and the guide can switch to the feed.
 */
import { useAtom } from 'jotai'
import { LazyPlaceholder } from '@/kit/lists/LazyPlaceholder'
import { LoadAgain } from '@/kit/lists/LoadAgain'
import { discoverModeAtom } from '@/state/community'
import { isFollowed } from '../accounts/follows'
import { useAccounts } from '../accounts/useAccounts'
import type { CommunityPageProps } from '../CommunityPage'
import { DiscoverFeed } from './DiscoverFeed'
import { DiscoverGuide } from './DiscoverGuide'

/** What platform accounts publish; whoever follows none of them yet is first shown which there are. */
export function DiscoverScreen({ inSight, ref }: CommunityPageProps) {
  const [mode, setMode] = useAtom(discoverModeAtom)
  // One followed account is enough for the feed. An unfollow later does not change the mode by
  // itself.
  const { accounts, loading, load } = useAccounts(inSight, (found) =>
    setMode(found.some(isFollowed) ? 'feed' : 'guide'),
  )
  // The order matters: an empty list means failure or no accounts only after loading has ended.
  if (loading) return <LazyPlaceholder />
  if (accounts.length === 0) return <LoadAgain load={load} />
  if (mode === 'feed') return <DiscoverFeed inSight={inSight} ref={ref} />
  return <DiscoverGuide accounts={accounts} onEnterExplore={() => setMode('feed')} ref={ref} />
}
