import { dropUnfinishedArchives } from '@/db/archive'
import type { Database } from '@/db/database'
import { forgetOwner } from '@/db/forget-owner'
import { keyOfPlay } from '@/db/play-place'
import { files } from '@/platform/files'
import { clearImageCache } from '@/platform/image-cache'
import { kvStore } from '@/platform/kv-store'
import { forgetImageServiceConfig } from '@/services/image-service/config'
import { POSTER_FOLDER, SMALL_POSTER_FOLDER } from '@/services/image-service/posters'
import { chaseCacheAtom } from '@/state/chase-cache'
import { forgetDraft } from '@/state/note-draft'
import { store } from '@/state/store'
import { removeCsvExports } from '@/utils/csv-exports'
import { keyOfEpisodes } from '@/utils/episode-data'
import { clearSpineContrastCache } from '@/views/records/spine/spine-contrast'

/** What was found out about the works that were looked at. It is fetched again when it is needed. */
const CACHES = [
  'item-detail-',
  'movie-detail-',
  'subject-movie-detail-',
  'chaseCache',
  'letterboxd_tmdb_cache',
  '@nm_spine_contrast_v1',
]

async function forgetKeys(database: Database, uid: string): Promise<void> {
  store.set(chaseCacheAtom, {})
  clearSpineContrastCache()
  const works = await database.raw<{ id: string }>('SELECT id FROM user_items WHERE owner = ?', [
    uid,
  ])
  const places = works.flatMap(({ id }) => [keyOfEpisodes(id), keyOfPlay(id)])
  const own = new Set(['nm_user_info.damaged', ...places])
  for (const key of await kvStore.keys()) {
    const isCache = CACHES.some((start) => key.startsWith(start))
    if (isCache || own.has(key) || key.includes(uid)) await kvStore.remove(key)
  }
}

/**
 * Below the cache. Phones keep printed notes, photos that were taken, picked or made smaller, and what
 * was picked for an import until they want room.
 */
const PASSING_FOLDERS = [
  'covers',
  'Print',
  'Camera',
  'ImagePicker',
  'ImageManipulator',
  'DocumentPicker',
]

async function forgetFiles(uid: string): Promise<void> {
  for (const folder of PASSING_FOLDERS) await files.remove(files.cache + folder)
  // Before the archives: one that is under way comes among them.
  await dropUnfinishedArchives()
  // Their names don't tell whose they are, and another one is quickly made.
  await removeCsvExports()
  for (const folder of [files.documents, POSTER_FOLDER, SMALL_POSTER_FOLDER]) {
    for (const { name, path } of await files.list(folder)) {
      if (name.includes(uid)) await files.remove(path)
    }
  }
  await clearImageCache().catch((error: unknown) => {
    // The system empties it in time.
    console.warn('[closed account]:', error)
  })
}

/**
 * Removes from the device all that a closed account has left there; other accounts and the settings
 * stay. The rows go last: they name the rest, should this be cut short.
 */
export async function forgetAccount(database: Database, uid: string): Promise<void> {
  await forgetKeys(database, uid)
  await forgetImageServiceConfig(uid)
  await forgetFiles(uid)
  await forgetDraft(uid)
  await forgetOwner(database, uid)
}
