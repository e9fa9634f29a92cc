import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { userInfoAtom } from '@/state/user-info'
import { useDatabase } from '@/views/database-context'
import type { UserChannels } from './record-channels'

const NONE: UserChannels = new Map()

/** The channels that the user made, live. */
export function useUserChannels(): UserChannels {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [channels, setChannels] = useState(NONE)
  useEffect(() => {
    if (!uid) return
    return database
      .get('user_labels')
      .query((query) => query.where('owner', '=', uid).where('options', 'like', '%"channel"%'))
      .observeWithColumns(['options', 'content'], (labels) => {
        const own = labels.map(({ id, content, options }) => [id, { content, options }] as const)
        const next = new Map(own.filter(([, { options }]) => options.type === 'channel'))
        // Another map would draw every row anew.
        setChannels(next.size > 0 ? next : NONE)
      })
  }, [database, uid])
  return channels
}
