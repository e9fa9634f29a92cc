import { useEffect, useState } from 'react'
import { Press } from '@/kit/Press'
import type { UserItem } from '@/types/record'
import { navigation } from '@/utils/navigation'
import { useDatabase } from './database-context'
import { ItemSummary } from './ItemSummary'

interface GeneralItemInfoProps {
  /** The record's id. */
  itemId: string
  onLongPress?: () => void
}

/** A record's summary, which opens its page; nothing until it is read, or when it is gone. */
export function GeneralItemInfo({ itemId, onLongPress }: GeneralItemInfoProps) {
  const database = useDatabase()
  const [item, setItem] = useState<UserItem | null>(null)

  useEffect(() => {
    let wanted = true
    database
      .get('user_items')
      .query((query) => query.where('id', '=', itemId))
      .fetch()
      .then(([found]) => {
        if (wanted) setItem(found?.toPureData() ?? null)
      })
      .catch((error: unknown) => console.error('[item summary]:', error))
    return () => {
      wanted = false
    }
  }, [database, itemId])

  // A recycled row must not show the record before.
  if (item?.id !== itemId) return null
  return (
    <Press
      onPress={() => navigation.navigate('UserItem', { item: item.id, mode: item.type })}
      onLongPress={onLongPress}
      testID={`item-${itemId}`}
    >
      <ItemSummary item={item} />
    </Press>
  )
}
