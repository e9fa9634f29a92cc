import { useAtomValue } from 'jotai'
import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { mayWrite, setRefusalListener } from '@/db/can-write'
import { touchChaseIfCrossed } from '@/db/chase'
import type { Database } from '@/db/database'
import { initDataBase } from '@/db/init'
import { storeKeptPlays } from '@/db/play-place'
import { followStatistics } from '@/db/statistic-cells'
import { onUnsentRows, setSyncTransport, syncInTurn } from '@/db/sync'
import { lastPulledAt } from '@/db/sync/watermark'
import { syncRecord } from '@/db/sync-record'
import { setUserRecord } from '@/db/user-record'
import { t } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { dueServices } from '@/importers/due'
import { onForegroundChange } from '@/platform/app-state'
import { onReturn } from '@/platform/connection'
import { device } from '@/platform/device'
import { ProtectedArchive } from '@/platform/protected-archive'
import { claimRecord } from '@/platform/sole-page'
import { splashGone } from '@/platform/splash'
import { givesStorage } from '@/platform/storage-access'
import { post } from '@/services/client'
import { getUnReadMessageCount } from '@/services/messages'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { DatabaseContext } from '@/views/database-context'
import { type NmUser, UserContext } from '@/views/user-context'
import { feedWidgets } from '@/widgets/home-widgets'
import { forgetClosedAccounts } from './closed-accounts'
import { InsecureScreen } from './InsecureScreen'
import { renewOnRetry } from './lazy-screen'
import { ParkedScreen } from './ParkedScreen'

/** iOS has no network in the first moment after the return. */
const RETURN_DELAY_MS = device.os === 'ios' ? 1000 : 0

/** What could not be saved of the changes that only this device had. */
function lossOf(lost: number | undefined): string {
  if (lost === 0) return ''
  return lost === undefined ? t('record_damaged_unknown_loss') : t('record_damaged_loss', { lost })
}

/** An answer that has begun may take longer: see the patience of a sync. */
const ANSWER_BEGINS_MS = 60_000

setSyncTransport({
  sync: (request, signal) => post('sync', request, { signal, headersTimeout: ANSWER_BEGINS_MS }),
  push: (request, signal) => post('push', request, { signal }),
})

/** A record that opens this soon needs no placeholder, which would then stay for a while. */
const OPENING_PATIENCE_MS = 400

/** A sync that the app starts by itself, and the imports that are due after it. */
async function syncAndImport(database: Database, uid: string): Promise<void> {
  // A run that is under way may have asked for news too early.
  await syncRecord(database, uid, syncInTurn)
  if (store.get(userInfoAtom).uid !== uid) return
  if (dueServices(store.get(importSettingAtom)).length === 0) return
  try {
    const { runDueImports } = await import('./later-screens')
    runDueImports(database)
  } catch (error) {
    console.warn('[automatic import]:', error)
  }
}

/**
 * The first sync waits for a sign that the server is there and still knows the user. Whoever has no
 * record here yet is told when it cannot be fetched.
 */
async function firstSync(database: Database, uid: string): Promise<void> {
  const isThere = await getUnReadMessageCount()
  if (store.get(userInfoAtom).uid !== uid) return
  if (isThere || store.get(userConfigAtom).syncedUid !== uid) await syncAndImport(database, uid)
}

/** The store asks for the rows of whoever is signed in, from the moment of a change on. */
function followUser(database: Database): void {
  const tell = () => {
    if (database.closed) return stop()
    setUserRecord(database, store.get(userInfoAtom)).catch((error: unknown) => {
      console.error('[user record]:', error)
    })
  }
  const stop = store.sub(userInfoAtom, tell)
  tell()
}

/** Never answered in a page that has handed the record over. */
async function openRecord(claimed: Promise<boolean>): Promise<Database> {
  store.set(userConfigAtom, { syncStatus: 1 })
  if (!(await claimed)) return new Promise<never>(() => {})
  try {
    const { database, damage } = await initDataBase()
    followUser(database)
    const { uid } = store.get(userInfoAtom)
    if (uid && (await lastPulledAt(database, uid))) store.set(userConfigAtom, { syncedUid: uid })
    if (damage) {
      const told = () => t('record_damaged') + lossOf(damage.lost)
      // Before that nobody is there to draw or to read it.
      void splashGone.then(() => showMsg(told(), { duration: 5000 }))
    }
    return database
  } finally {
    store.set(userConfigAtom, { syncStatus: 0 })
  }
}

/** Puts an archive in the place of the record. Whatever is wrong with it leaves the record as it was. */
async function reloadRecord(
  database: Database,
  path: string,
  owner: string,
  since: number,
): Promise<boolean> {
  try {
    const { restoreRecord, unzipBackupFile } = await import('./later-screens')
    await restoreRecord(database, await unzipBackupFile(path, owner), since)
  } catch (error) {
    console.error('[restore]:', error)
    const reason = error instanceof ProtectedArchive ? 'backup_protected' : knownReason(error)
    if (reason) Alert.show({ title: t(reason) })
    return false
  }
  // The run that the restore has ended may still be on its way out.
  void syncInTurn(database, owner)
  return true
}

/** Opens the record store, hands it to every screen and keeps it in step with the server. */
export function RecordProvider({ children }: { children: ReactNode }) {
  const [claimed] = useState(claimRecord)
  const [opening, setOpening] = useState(() => openRecord(claimed))
  const [database, setDatabase] = useState<Database | null>(null)
  const [parked, setParked] = useState(false)
  const [lacksStorage, setLacksStorage] = useState(false)
  const [waited, setWaited] = useState(false)
  const { uid } = useAtomValue(userInfoAtom)
  const user = useMemo(
    (): NmUser => ({
      id: uid || 0,
      reloadDatabase: async (path, owner = uid, since = Date.now()) =>
        reloadRecord(await opening, path, owner, since),
    }),
    [uid, opening],
  )

  useEffect(() => {
    void claimed.then((mine) => setParked(!mine))
  }, [claimed])

  useEffect(() => {
    const timer = setTimeout(() => setWaited(true), OPENING_PATIENCE_MS)
    return () => clearTimeout(timer)
  }, [])

  useEffect(() => {
    opening.then(
      (opened) => {
        setDatabase(opened)
        const user = store.get(userInfoAtom)
        const synced = user.uid ? firstSync(opened, user.uid) : Promise.resolve()
        storeKeptPlays(opened, synced).catch((error: unknown) => {
          // The next start tries again.
          console.warn('[places of videos]:', error)
        })
      },
      async (error: unknown) => {
        // Each screen that needs the record says that it cannot show it, and offers another try.
        console.error('[database]:', error)
        renewOnRetry(() => setOpening(openRecord(claimed)))
        // Here no other try would help.
        setLacksStorage(!(await givesStorage()))
      },
    )
  }, [opening, claimed])

  useEffect(() => (database ? forgetClosedAccounts(database) : undefined), [database])

  useEffect(() => (database ? feedWidgets(database) : undefined), [database])

  useEffect(() => {
    if (!database || !uid) return
    const sync = () => void syncRecord(database, uid)
    const stopWatching = onUnsentRows(database, uid, sync)
    const stopCounting = followStatistics(database, uid)
    setRefusalListener(sync)
    // What has failed for want of a network need not wait for the next change.
    const stopWaiting = onReturn(() => !mayWrite() && sync())
    let returning: ReturnType<typeof setTimeout> | undefined
    const stopListening = onForegroundChange((active) => {
      clearTimeout(returning)
      if (!active) return
      void touchChaseIfCrossed(database)
      returning = setTimeout(() => void syncAndImport(database, uid), RETURN_DELAY_MS)
    })
    return () => {
      stopWatching()
      stopCounting()
      setRefusalListener(null)
      stopWaiting()
      stopListening()
      clearTimeout(returning)
    }
  }, [database, uid])

  if (parked) return <ParkedScreen />
  if (lacksStorage) return <InsecureScreen of="window" />
  if (!database && !waited) return null
  return (
    <UserContext value={user}>
      <DatabaseContext value={database ?? opening}>{children}</DatabaseContext>
    </UserContext>
  )
}
