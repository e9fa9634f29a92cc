import type { Database } from '@/db/database'
import type { UserItems } from '@/db/models/user-items'
import type { Work } from '@/types/search'
import { isOtherKind } from '@/utils/media-type'

/** The user's own record of a work: the one that the note is about, else the first of that work. */
export async function findOwnRecord(
  database: Database,
  owner: string,
  { did, mediaType, tickets }: Work,
  itemId: string,
): Promise<UserItems | undefined> {
  const found = await database
    .get('user_items')
    .query((query) =>
      query.where('owner', '=', owner).where((is) => {
        const isNoted = is('id', '=', itemId)
        // Works without an id of their catalogue are not one and the same work.
        return did ? is.or([isNoted, is('did', '=', String(did))]) : isNoted
      }),
    )
    .fetch()
  const kind = mediaType ?? tickets?.mediaType
  return (
    found.find(({ id }) => id === itemId) ??
    found.find((record) => !isOtherKind(record.tickets.mediaType, kind))
  )
}
