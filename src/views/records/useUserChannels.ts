import { useMemo } from 'react'
import { ofKind } from '@/db/of-kind'
import { useRows } from '@/views/useRows'
import type { UserChannels } from './record-channels'

const NONE: UserChannels = new Map()

/** The channels that the user made, live. */
export function useUserChannels(): UserChannels {
  const rows = useRows('user_labels', (query) => ofKind(query, 'channel'), '', [
    'options',
    'content',
  ])
  return useMemo(
    () =>
      // Another map would draw every row anew.
      rows?.length
        ? new Map(rows.map(({ id, content, options }) => [id, { content, options }]))
        : NONE,
    [rows],
  )
}
