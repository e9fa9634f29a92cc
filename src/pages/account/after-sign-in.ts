import type { Database } from '@/db/database'
import { refreshStatistics } from '@/db/statistic-cells'
import { nmSync } from '@/db/sync'
import { hasUnsentRows } from '@/db/sync/push'
import { t } from '@/i18n/i18n'
import { files } from '@/platform/files'
import { getUnReadMessageCount } from '@/services/messages'
import { reloadDatabaseByBackupFile } from '@/services/storage'
import type { TokenGrant } from '@/types/server'
import { resetTo, returnToApp } from '@/utils/navigation'
import { updateLoading, whileLoading } from '@/utils/toast'
import type { NmUser } from '@/views/user-context'

async function pullRecord(database: Database, uid: string): Promise<void> {
  const result = await nmSync(database, uid)
  if (result.success) return refreshStatistics(database, uid)
  const { error } = result
  console.warn('登录后同步失败:', error instanceof Error ? error.message : '未知错误')
}

/** Longer than that nobody should be kept from the app: the server has the record, too. */
const COPY_PATIENCE_MS = 20_000
/** A restore under way is worth waiting for, also on a slow phone. */
const LONGEST_MS = 120_000

/** A device without the record gets the cloud copy, and then only what is newer. */
async function restoreCopy(database: Database, uid: string, user: NmUser): Promise<boolean> {
  const since = Date.now()
  const rows = await database.raw('SELECT 1 FROM user_items WHERE owner = ? LIMIT 1', [uid])
  // Labels and notes may wait here without any work.
  if (rows.length > 0 || (await hasUnsentRows(database, uid))) return false
  const text = t('person_sync_doing')
  updateLoading(text)
  const path = await reloadDatabaseByBackupFile(uid, COPY_PATIENCE_MS)
  if (!path) return false
  try {
    return await whileLoading(() => user.reloadDatabase(path, uid, since), {
      text,
      longest: LONGEST_MS,
    })
  } finally {
    await files.remove(path)
  }
}

/**
 * What follows every sign-in. The record fills in while the user already sees the app, as they had
 * left it; what `before` had left open is not for others.
 */
export async function afterSignIn(
  database: Database,
  grant: TokenGrant | null,
  before: string,
  user: NmUser,
): Promise<void> {
  if (!grant?.properties) throw new Error('wx auth error')
  await getUnReadMessageCount()
  const uid = grant.properties.id
  const isRestored = await restoreCopy(database, uid, user).catch((error: unknown) => {
    console.warn('[cloud copy]:', error)
    return false
  })
  if (!isRestored) {
    pullRecord(database, uid).catch((error: unknown) => {
      console.warn('[statistics]:', error)
    })
  }
  if (before === '' || before === uid) returnToApp()
  else resetTo('App')
}
