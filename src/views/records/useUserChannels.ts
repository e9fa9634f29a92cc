import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { ofKind } from '@/db/of-kind'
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
      .query((query) => ofKind(query, 'channel').where('owner', '=', uid))
      .observeWithColumns(['options', 'content'], (labels) => {
        const next = new Map(
          labels.map(({ id, content, options }) => [id, { content, options }] as const),
        )
        // Another map would draw every row anew.
        setChannels(next.size > 0 ? next : NONE)
      })
  }, [database, uid])
  return channels
}
