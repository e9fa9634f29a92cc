/*
 * Takes a WeRead API key, checks it, and starts or resets the import. A typed key goes through
 * checkKey, which saves it only after the check has succeeded and hands the shelf it got on to the
 * sync; without a typed key the saved one is used. The importer's shared state drives the
 * progress, and a local flag covers the check before it. Failures of syncing, automatic syncing
 * and resetting all end in tellFailure.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { type TextKey, useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { ImportGivenUp, stayWith } from '@/importers/run'
import { validateWereadApiKey } from '@/importers/weread/client'
import { runAutoWereadSync, startWereadReset, startWereadSync } from '@/importers/weread/engine'
import { weread } from '@/importers/weread/state'
import { SettingRow } from '@/kit/SettingRow'
import { logFailure } from '@/services/exchange'
import { importSettingAtom } from '@/state/import-settings'
import { storeImportSettings } from '@/state/save-settings'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { maskWereadApiKey } from './account-texts'
import { AccountField } from './kit/AccountField'
import { ImportPage } from './kit/ImportPage'
import { ImportProgress } from './kit/ImportProgress'
import { TipSwitch } from './kit/TipSwitch'
import { useImportState } from './kit/useImportState'
import { getWereadStatusText } from './status-texts'

/** Brings in the user's books, thoughts and highlights from WeRead. */
export function WereadSyncScreen() {
  const t = useText()
  const database = useDatabase()
  const setting = useAtomValue(importSettingAtom)
  const state = useImportState(weread)
  /** What is being typed; without it the saved key shows behind a mask. */
  const [draft, setDraft] = useState<string>()
  const [validating, setValidating] = useState(false)
  const saved = setting.wereadApiKey?.trim() ?? ''
  // The importer is not running yet while a key is checked, so the two are joined to lock the
  // controls during both.
  const busy = validating || state.running
  const { result } = state

  // A given-up run is passed over in silence. For other errors a known reason wins over the
  // caller's text, which defaults to that of a failed sync.
  const tellFailure = (error: unknown, text: TextKey = 'weread_sync_fail') => {
    if (error instanceof ImportGivenUp) return
    logFailure('Weread ERROR', error)
    showMsg(t(knownReason(error) ?? text))
  }

  const checkKey = async (key: string) => {
    // The user is noted before the request, since another may be signed in by the time the answer
    // comes.
    const { uid } = store.get(userInfoAtom)
    setValidating(true)
    try {
      // The callback runs whether the check succeeds or fails, and before the key is stored.
      // Should stayWith throw, its error replaces the outcome of the check and nothing is saved.
      const shelf = await validateWereadApiKey(key).finally(() => stayWith(uid))
      await storeImportSettings({ wereadApiKey: key })
      // With the draft gone, the field shows the mask of the key just saved. After a failed check
      // this line is not reached, and the typed key stays for the user to correct.
      setDraft(undefined)
      return shelf
    } finally {
      setValidating(false)
    }
  }

  // A typed key goes before the saved one. When the saved key is used there is no check and shelf
  // stays undefined; otherwise the shelf from the check is passed on.
  const sync = async () => {
    if (busy) return
    const typed = draft?.trim() ?? ''
    if (!typed && !saved) return showMsg(t('weread_api_key_required'))
    try {
      const shelf = typed ? await checkKey(typed) : undefined
      // An automatic run may have begun meanwhile, perhaps with the key before.
      await weread.ended()
      const counts = await startWereadSync(database, shelf)
      showMsg(t('weread_sync_success', { ...counts }))
    } catch (error) {
      tellFailure(error)
    }
  }

  // Works with the saved key only; a typed one is neither checked nor stored here. Failures are
  // told as in sync, but a success brings no message.
  const setAutomatic = (on: boolean) => {
    void storeImportSettings({ wereadAutoSync: on })
    if (!on || busy) return
    if (saved) runAutoWereadSync(database).catch((error) => tellFailure(error))
    else showMsg(t('weread_api_key_required'))
  }

  // The reset is awaited within the arguments of the message, so success is told only once it is
  // done, along with its counts.
  const clear = async () => {
    try {
      showMsg(t('weread_reset_success', { ...(await startWereadReset(database)) }))
    } catch (error) {
      tellFailure(error, 'weread_reset_fail')
    }
  }

  // Without a saved key the reset is refused; with one it begins only when the user confirms.
  // Nothing waits for the result, so clear handles its own errors.
  const askToClear = () => {
    if (!saved) return showMsg(t('weread_api_key_required'))
    Alert.show({
      title: t('weread_reset_confirm_title'),
      message: t('weread_reset_confirm_message'),
      onConfirm: () => void clear(),
    })
  }

  // Focus turns a missing draft into an empty one, so the mask gives way to an empty field and is
  // not edited as if it were the key. Blur drops a draft of nothing but blanks, which brings the
  // mask back, while a typed key stays.
  return (
    <ImportPage
      service="weread"
      title="weread_sync_title"
      name="sync_platform_weread"
      description="weread_sync_description"
      account={
        <AccountField
          value={draft ?? maskWereadApiKey(saved)}
          onChangeText={setDraft}
          onFocus={() => setDraft((text) => text ?? '')}
          onBlur={() => setDraft((text) => (text?.trim() ? text : undefined))}
          placeholder={t('weread_api_key_placeholder')}
          maxLength={256}
          action={t('weread_sync_button')}
          onAction={() => void sync()}
          busy={busy}
          testID="weread-key"
        />
      }
      progress={
        <ImportProgress
          state={validating ? { ...state, running: true } : state}
          status={getWereadStatusText(t, state, validating)}
          bar={state.stage === 'books' || state.stage === 'resetting' ? state : undefined}
          result={result ? t('weread_sync_result', { ...result, feeds: result.feedsAdded }) : ''}
          lastSyncAt={setting.wereadLastSyncAt}
        />
      }
    >
      <TipSwitch
        title="weread_auto_sync"
        tip="weread_auto_sync_tip"
        value={setting.wereadAutoSync ?? false}
        onValueChange={setAutomatic}
        disabled={busy}
        testID="weread-auto"
      />
      <TipSwitch
        title="weread_skip_highlights"
        tip="weread_skip_highlights_tip"
        value={setting.wereadSkipHighlights ?? false}
        onValueChange={(on) => void storeImportSettings({ wereadSkipHighlights: on })}
        disabled={busy}
        testID="weread-skip-highlights"
      />
      <SettingRow
        title={t('weread_reset_button')}
        onPress={askToClear}
        chevron={false}
        destructive
        disabled={busy}
        testID="weread-reset"
      />
    </ImportPage>
  )
}
