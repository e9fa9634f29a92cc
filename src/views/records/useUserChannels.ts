import { useMemo } from 'react'
import type { UserLabels } from '@/db/models/user-labels'
import { ofKind } from '@/db/of-kind'
import { useLive } from '@/views/useLive'
import type { UserChannels } from './record-channels'

const NONE: UserChannels = new Map()

/** The channels that the user made, live; none while they cannot be read, as works are shown without them. */
export function useUserChannels(): UserChannels {
  const { answer: rows } = useLive<readonly UserLabels[]>((database, uid, { next }) =>
    database
      .get('user_labels')
      .query((query) => ofKind(query, 'channel').where('owner', '=', uid))
      .observeWithColumns(['options', 'content'], next),
  )
  return useMemo(
    () =>
      // Another map would draw every row anew.
      rows?.length
        ? new Map(rows.map(({ id, content, options }) => [id, { content, options }]))
        : NONE,
    [rows],
  )
}
