/*
 * Lets the user enter a Douban id, looks up a new one and starts the importer for it. A press goes
 * through sync, which sends an unchanged id straight to run and a new one to confirm, where the id
 * is saved only after the user has agreed to the name found. Progress and result come from the
 * importer's state, which automatic runs share, while a local flag covers the lookup before it.
 */
import { useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { type DoubanSyncMode, startDoubanSync } from '@/importers/douban/engine'
import { douban } from '@/importers/douban/state'
import { ImportGivenUp } from '@/importers/run'
import { SettingRow } from '@/kit/SettingRow'
import { getDoubanUser } from '@/search/sites/douban-mobile'
import { logFailure } from '@/services/exchange'
import { importSettingAtom } from '@/state/import-settings'
import { storeImportSettings } from '@/state/save-settings'
import { Alert } from '@/utils/overlays'
import { textOf } from '@/utils/text'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { normalizeDoubanUserId } from './account-texts'
import { AccountField } from './kit/AccountField'
import { ImportPage } from './kit/ImportPage'
import { ImportProgress } from './kit/ImportProgress'
import { TipSwitch } from './kit/TipSwitch'
import { useImportState, usePause } from './kit/useImportState'
import { doubanUserFailure, getDoubanStatusText } from './status-texts'

/** Brings in what the user has marked on Douban. */
export function DoubanSyncScreen() {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const setting = useAtomValue(importSettingAtom)
  const { doubanUserId = '', doubanLastGuid, doubanLastSyncAt } = setting
  const state = useImportState(douban)
  // The draft remembers which saved id it was typed over. With a saved and b typed it is of a,
  // text b; once b is saved, of no longer matches and the field shows the setting. No effect is
  // needed to copy a changed setting into the field.
  const [draft, setDraft] = useState({ of: doubanUserId, text: doubanUserId })
  const text = draft.of === doubanUserId ? draft.text : doubanUserId
  const [checking, setChecking] = useState(false)
  const { resumesAt, wait } = usePause()
  // The lookup comes before the importer's own run, so both count as busy; otherwise a second
  // press during the lookup would start another one.
  const busy = checking || state.running
  const { result } = state

  const setText = (next: string) => setDraft({ of: doubanUserId, text: next })

  // Errors of the sync are caught and told here, so callers may drop the promise.
  const run = async (mode: DoubanSyncMode) => {
    try {
      // An automatic run may have begun meanwhile, perhaps for the account before.
      await douban.ended()
      await startDoubanSync(database, mode)
    } catch (error) {
      // A run that was given up ends without a log entry or a message.
      if (error instanceof ImportGivenUp) return
      logFailure('SyncDouban ERROR', error)
      showMsg(t(knownReason(error) ?? 'douban_sync_fail'))
    }
  }

  // Only the lookup counts as checking. The dialog is not awaited, so the flag is cleared while
  // the user is still deciding.
  const confirm = async (id: string, mode: DoubanSyncMode) => {
    setChecking(true)
    try {
      const name = textOf((await getDoubanUser(id, wait)).name)
      // The lookup takes time and the user may have left the screen meanwhile; the dialog or a
      // message would then appear over another one.
      if (!navigation.isFocused()) return
      if (!name) return showMsg(t('douban_user_not_found'))
      Alert.show({
        title: t('douban_confirm_title', { name }),
        message: t('douban_confirm_message'),
        onConfirm: () => {
          // The id has to be stored before the run begins, because the importer is not handed one.
          // The last guid is emptied with it, so that the new account does not go on from the
          // former one's mark.
          void storeImportSettings({ doubanUserId: id, doubanLastGuid: '' }).then(() => run(mode))
        },
      })
    } catch (error) {
      logFailure('DoubanUser ERROR', error)
      if (navigation.isFocused()) showMsg(t(doubanUserFailure(error)))
    } finally {
      setChecking(false)
    }
  }

  const sync = (mode: DoubanSyncMode) => {
    if (busy) return
    const id = normalizeDoubanUserId(text)
    if (!id) return showMsg(t('douban_user_id_required'))
    // Shows the user the id that is really used when normalizing has changed the typed text.
    if (id !== text) setText(id)
    // An id equal to the saved one needs no lookup or dialog. Any other is treated as a change of
    // account.
    void (id === doubanUserId.trim() ? run(mode) : confirm(id, mode))
  }

  // The switch is saved first, whatever follows. Turning it on also starts an incremental run, but
  // only with a saved id and a last guid, so a full or first sync by hand has to come before. Text
  // typed in the field but not yet saved plays no part.
  const setAutomatic = (on: boolean) => {
    void storeImportSettings({ doubanAutoSync: on })
    if (!on || busy) return
    if (!doubanUserId.trim()) showMsg(t('douban_user_id_required'))
    else if (!doubanLastGuid) showMsg(t('douban_sync_required'))
    else void run('incremental')
  }

  return (
    <ImportPage
      service="douban"
      title="douban_sync_title"
      name="sync_platform_douban"
      description="douban_sync_description"
      account={
        <AccountField
          value={text}
          onChangeText={setText}
          placeholder={t('douban_user_id_placeholder')}
          maxLength={120}
          action={t('weread_sync_button')}
          onAction={() => sync('auto')}
          busy={busy}
          testID="douban-id"
        />
      }
      progress={
        <ImportProgress
          state={checking ? { ...state, running: true, resumesAt } : state}
          status={getDoubanStatusText(t, state, checking)}
          bar={
            // Without it while a part is saved, the lines below would jump.
            state.stage === 'fetching' || state.stage === 'saving'
              ? { current: state.current + 1, total: state.total }
              : undefined
          }
          result={result ? t('douban_sync_result', { ...result, feeds: result.feedsAdded }) : ''}
          lastSyncAt={doubanLastSyncAt}
        />
      }
    >
      <TipSwitch
        title="weread_auto_sync"
        tip="douban_auto_sync_tip"
        value={setting.doubanAutoSync ?? false}
        onValueChange={setAutomatic}
        disabled={busy}
        testID="douban-auto"
      />
      <TipSwitch
        title="douban_skip_comments"
        tip="douban_skip_comments_tip"
        value={setting.doubanSkipComments ?? false}
        onValueChange={(on) => void storeImportSettings({ doubanSkipComments: on })}
        disabled={busy}
        testID="douban-skip-comments"
      />
      <SettingRow
        title={t('douban_full_sync_button')}
        onPress={() => sync('full')}
        chevron={false}
        disabled={busy}
        testID="douban-full"
      />
    </ImportPage>
  )
}
