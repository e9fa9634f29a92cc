import type { Database } from '@/db/database'
import { navigation } from '@/utils/navigation'
import { ItemDetail, type ItemDetailShowOptions } from '@/utils/overlays'
import { findOwnRecord } from './own-record'

/** Opens the user's record of a work, where there is one, or else a preview. */
export async function openWork(database: Database, preview: ItemDetailShowOptions): Promise<void> {
  const { item, itemRef } = preview
  const own = await findOwnRecord(database, item, itemRef).catch((error: unknown) => {
    console.warn('[own record]:', error)
    return undefined
  })
  if (own) navigation.navigate('UserItem', { item: own.id, mode: own.type })
  else ItemDetail.show(preview)
}
