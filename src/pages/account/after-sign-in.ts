import type { Database } from '@/db/database'
import { nmSync } from '@/db/sync'
import { refreshStatistics } from '@/db/sync-record'
import { getUnReadMessageCount } from '@/services/messages'
import type { TokenGrant } from '@/types/server'
import { resetTo, returnToApp } from '@/utils/navigation'

async function pullRecord(database: Database, uid: string): Promise<void> {
  const result = await nmSync(database, uid)
  if (result.success) return refreshStatistics(database, uid)
  const { error } = result
  console.warn('登录后同步失败:', error instanceof Error ? error.message : '未知错误')
}

/**
 * What follows every sign-in. The record fills in while the user already sees the app, as they had
 * left it; what `before` had left open is not for others.
 */
export async function afterSignIn(
  database: Database,
  grant: TokenGrant | null,
  before: string,
): Promise<void> {
  if (!grant?.properties) throw new Error('wx auth error')
  await getUnReadMessageCount()
  pullRecord(database, grant.properties.id).catch((error: unknown) => {
    console.warn('[statistics]:', error)
  })
  if (before === '' || before === grant.properties.id) returnToApp()
  else resetTo('App')
}
