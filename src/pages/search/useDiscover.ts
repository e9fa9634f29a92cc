import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { fetchDiscover } from '@/services/discover'
import { userInfoAtom } from '@/state/user-info'
import type { DiscoverSectionData } from '@/types/discover'
import { type SearchMode, USERS } from './search-mode'

type Sections = readonly DiscoverSectionData[]

/** What the server offers a user for the type; each is asked for once while the screen is there. */
export function useDiscover(mode: SearchMode): Sections | undefined {
  const { uid } = useAtomValue(userInfoAtom)
  const [known, setKnown] = useState<{ [question: string]: Sections | undefined }>({})
  const question = `${uid}/${mode}`
  const missing = mode !== USERS && !known[question]
  useEffect(() => {
    if (!missing) return
    const keep = (sections: Sections) => setKnown((now) => ({ ...now, [question]: sections }))
    fetchDiscover(mode).then(keep, () => keep([]))
  }, [mode, question, missing])
  return known[question]
}
