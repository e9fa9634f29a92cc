/*
 * Loads a record from the database, then searches for covers by its title, and merges both with
 * photos picked meanwhile. The record is set before the search begins, so its own covers can be
 * shown while searching is still true.
 */
import { useEffect, useState } from 'react'
import { t } from '@/i18n/i18n'
import type { PickedImage } from '@/platform/picked-image'
import { searchItemCover } from '@/search/search-items'
import type { UserItem } from '@/types/record'
import { getImageUrl } from '@/utils/images'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { type CoverCandidate, foundCovers, ownCovers } from './covers'

/** A record with the covers that it has, the user's new pictures, and what the catalogues know. */
export function useCovers(id: string) {
  const database = useDatabase()
  const [item, setItem] = useState<UserItem>()
  const [found, setFound] = useState<CoverCandidate[]>([])
  const [picked, setPicked] = useState<CoverCandidate[]>([])
  const [searching, setSearching] = useState(true)

  useEffect(() => {
    // Cleared on unmount or when the id changes, so that a late answer does not overwrite the
    // state of another record.
    let open = true
    const load = async () => {
      const record = await database.get('user_items').find(id)
      if (!open) return
      const plain = record.toPureData()
      setItem(plain)
      // A failed search counts as no hits: the record's own covers stay usable, and no message
      // appears. A failure to read the record goes to the outer catch instead, which tells the
      // user.
      const hits = await searchItemCover(record.title, plain.type).catch((error: unknown) => {
        console.warn('[covers]:', error)
        return []
      })
      if (open) setFound(foundCovers(hits, getImageUrl(plain)))
    }
    load()
      .catch((error: unknown) => {
        console.warn('[covers]:', error)
        if (open) showMsg(t('record_cover_select_failed'))
      })
      .finally(() => {
        if (open) setSearching(false)
      })
    return () => {
      open = false
    }
  }, [database, id])

  const addPhoto = (photo: PickedImage) =>
    setPicked((last) => [{ customImage: photo.path, origin: 'local', photo }, ...last])
  // The newest photo comes first, then the record's own covers, then the found ones.
  const candidates = item ? [...picked, ...ownCovers(item), ...found] : []
  return { item, candidates, searching, addPhoto }
}
