import { useEffect, useState } from 'react'
import { fetchDiscover } from '@/services/discover'
import type { DiscoverSectionData } from '@/types/discover'
import type { ItemType } from '@/types/item'
import { type SearchMode, USERS } from './search-mode'

type Sections = readonly DiscoverSectionData[]

/** What the server offers for the type; each is asked for once while the screen is there. */
export function useDiscover(mode: SearchMode): Sections | undefined {
  const [known, setKnown] = useState<{ [T in ItemType]?: Sections }>({})
  const missing = mode !== USERS && !known[mode]
  useEffect(() => {
    if (!missing) return
    const keep = (sections: Sections) => setKnown((now) => ({ ...now, [mode]: sections }))
    fetchDiscover(mode).then(keep, () => keep([]))
  }, [mode, missing])
  return mode === USERS ? undefined : known[mode]
}
