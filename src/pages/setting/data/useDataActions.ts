/*
 * Carries out the syncs, backups, restores and deletions that the data page offers. Each action
 * runs inside `alone`, and most report through `tell`, which shows an indicator and then one
 * closing message. Whatever replaces the local database goes through `onceSent` first, which tries
 * to send local changes and asks the user if that fails. Backups and deletions end by listing the
 * archives again, also after a failure.
 */
import { zipBackupFile } from '@/db/archive'
import { refreshStatistics } from '@/db/statistic-cells'
import { syncInTurn } from '@/db/sync'
import { useText } from '@/i18n/i18n'
import { failureText } from '@/i18n/known-reason'
import { useAlone } from '@/kit/useAlone'
import { files } from '@/platform/files'
import { reloadDatabaseByBackupFile, UPLOADING, uploadFile } from '@/services/storage'
import { Alert } from '@/utils/overlays'
import { showMsg, untilBack, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import type { NmUser } from '@/views/user-context'
import type { Archive } from './archives'

/** Nothing here may go on behind an indicator that has ended by itself. */
const { longest } = UPLOADING

interface Messages {
  /** What the indicator says meanwhile. */
  doing: string
  done: string
  failed: string
}

/** Works until it has ended, and tells how. */
async function tell(work: () => Promise<void>, { doing, done, failed }: Messages): Promise<void> {
  // Assumes success until the work throws; so work that fails must throw, as returning false would
  // be told as done.
  let message = done
  try {
    await whileLoading(work, { text: doing, longest })
  } catch (error) {
    console.warn('[data]:', error)
    message = failureText(error, failed)
  }
  showMsg(message)
}

/** What the user does with the record as a whole: one thing at a time. */
export function useDataActions(
  { reloadDatabase }: NmUser,
  uid: string,
  archives: readonly Archive[],
  list: () => Promise<void>,
) {
  const t = useText()
  const database = useDatabase()
  const { alone } = useAlone()
  const syncing = {
    doing: t('person_sync_doing'),
    done: t('person_sync_success'),
    failed: t('person_sync_fail'),
  }

  const sync = async (replace = false) => {
    const result = await syncInTurn(database, uid, replace)
    // A failed sync comes back as a result and does not throw by itself; it is thrown here so that
    // `tell` reports it and the statistics are not counted anew.
    if (!result.success) throw result.error
    await refreshStatistics(database, uid)
  }

  /**
   * What only this device has should reach the server before an archive takes its place. `goOn` hears
   * since when there may be changes that nobody has sent or given up.
   */
  const onceSent = (goOn: (since: number) => Promise<void>) =>
    alone(async () => {
      // Taken before the sending starts, so that a change made while it runs is still covered:
      // with a start at 1000 and an edit at 1500, `since` is 1000.
      const since = Date.now()
      const sent = () => syncInTurn(database, uid)
      const result = await untilBack(sent, { text: syncing.doing, longest })
      // Without a result it is not known whether the changes were sent, so nothing is replaced.
      if (!result) return
      if (result.success) return goOn(since)
      Alert.show({
        title: failureText(result.error, syncing.failed),
        message: t('backup_unsent_lost'),
        // The first `alone` has ended by the time the user answers, so the work enters it again.
        // The time is new as well: by confirming, the user gives up what was unsent until now.
        onConfirm: () => void alone(() => goOn(Date.now())),
      })
    })

  // False when there is no cloud copy or the database did not take it.
  const reloadCloudCopy = async (since: number): Promise<boolean> => {
    const path = await reloadDatabaseByBackupFile(uid)
    if (!path) return false
    try {
      // The await matters: without it, `finally` would remove the file while the database was
      // still reading it.
      return await reloadDatabase(path, uid, since)
    } finally {
      await files.remove(path)
    }
  }

  // Tries the newest local archive, then the cloud copy. After either, an incremental sync is
  // enough; if neither worked, `sync(true)` replaces the record from the server.
  const syncAll = async (since: number) => {
    // Archives come newest first. The file is looked up again because it may have gone since the
    // list was made.
    const newest = archives[0] && (await files.info(archives[0].path))
    // An archive that cannot be read must not keep the user from the next source.
    const isReloaded =
      (newest && (await reloadDatabase(newest.path, uid, since))) || (await reloadCloudCopy(since))
    await sync(!isReloaded)
  }

  const backUp = async () => {
    // Declared outside `zip` so that the upload, which starts after the indicator has ended, can
    // use it.
    let path = ''
    const zip = async () => {
      path = await zipBackupFile(database, uid)
      if (!(await files.info(path))) throw new Error('no such file')
    }
    try {
      await whileLoading(zip, { text: t('data_manage_backup'), longest })
      // It tells of its own failure.
      if (await uploadFile(uid, path)) showMsg('备份成功')
    } catch (error) {
      console.warn('[backup]:', error)
      showMsg(failureText(error, `备份失败${error instanceof Error ? error.message : ''}`))
    } finally {
      await list()
    }
  }

  // Files go one after another, and the first failure ends the loop; listing again then shows
  // which are left. With an empty `done`, success is silent.
  const remove = async (doomed: readonly Archive[], done = '') => {
    try {
      for (const { path } of doomed) await files.remove(path)
      if (done) showMsg(done)
    } catch (error) {
      console.warn('[backup]:', error)
      showMsg('删除失败')
    } finally {
      await list()
    }
  }

  return {
    refresh: () =>
      alone(() =>
        tell(() => refreshStatistics(database, uid), {
          doing: t('data_manage_refresh'),
          done: t('data_manage_refresh_success'),
          failed: t('data_manage_refresh_fail'),
        }),
      ),
    syncChanges: () => alone(() => tell(sync, syncing)),
    syncAll: () => onceSent((since) => tell(() => syncAll(since), syncing)),
    backUp: () => alone(backUp),
    recover: ({ path }: Archive) =>
      onceSent((since) => {
        const reload = async () => {
          // A refusal comes as false and has to become an error, or `tell` would announce a
          // success.
          if (!(await reloadDatabase(path, uid, since))) throw new Error('the archive was refused')
        }
        return tell(reload, {
          doing: t('data_manage_recover'),
          done: '恢复成功',
          failed: '恢复失败',
        })
      }),
    remove: (archive: Archive) =>
      Alert.show({
        title: '确认删除当前备份数据吗?',
        onConfirm: () => void alone(() => remove([archive], '删除成功')),
      }),
    removeAll: () =>
      Alert.show({
        title: '确定清空所有备份数据吗?',
        onConfirm: () => void alone(() => remove(archives)),
      }),
  }
}
