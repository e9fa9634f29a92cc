/*
 * Offers two imports from Letterboxd: a sync of the RSS feed by user name, and an import of an
 * archive file. Both go through run, which waits for a run under way, starts the importer and
 * turns the outcome into a message. For the feed, sync settles the name first, saving a changed
 * one and clearing the former one's marks. Progress comes from the importer's shared state, whose
 * mode tells which of the two is running.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { type TextKey, useText } from '@/i18n/i18n'
import { startLetterboxdFileImport, startLetterboxdRssSync } from '@/importers/letterboxd/engine'
import { normalizeLetterboxdUsername } from '@/importers/letterboxd/feed'
import { pickLetterboxdFile } from '@/importers/letterboxd/pick'
import { type LetterboxdImportResult, letterboxd } from '@/importers/letterboxd/state'
import { clearSyncedGuids } from '@/importers/letterboxd/synced-guids'
import { ImportGivenUp } from '@/importers/run'
import { SettingRow } from '@/kit/SettingRow'
import { Spinner } from '@/kit/Spinner'
import { useAlone } from '@/kit/useAlone'
import { logFailure } from '@/services/exchange'
import { importSettingAtom } from '@/state/import-settings'
import { storeImportSettings } from '@/state/save-settings'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { AccountField } from './kit/AccountField'
import { ImportPage } from './kit/ImportPage'
import { ImportProgress } from './kit/ImportProgress'
import { TipSwitch } from './kit/TipSwitch'
import { useImportState } from './kit/useImportState'
import { getLetterboxdStatusText, letterboxdFailure } from './status-texts'

/** Brings in what the user has watched: the latest by name, everything from an archive. */
export function LetterboxdSyncScreen() {
  const t = useText()
  const database = useDatabase()
  const setting = useAtomValue(importSettingAtom)
  const { letterboxdUsername = '', letterboxdLastSyncAt } = setting
  const state = useImportState(letterboxd)
  // Typed text counts only as long as the saved name is the one it was typed over. When the saved
  // name changes, the draft is out of date and the field shows the new name.
  const [draft, setDraft] = useState({ of: letterboxdUsername, text: letterboxdUsername })
  const text = draft.of === letterboxdUsername ? draft.text : letterboxdUsername
  // One guard is shared by the button and the switch, which both sync by name; the archive import
  // has its own.
  const { alone } = useAlone()
  const { alone: pickAlone } = useAlone()
  const { running, mode, stage, current, total, result } = state

  const setText = (next: string) => setDraft({ of: letterboxdUsername, text: next })

  // A start that yields null ends without a message, as when no file was picked. The kind names
  // the log entry and chooses the failure text; it does not decide what is started.
  const run = async (
    kind: 'rss' | 'import',
    success: TextKey,
    start: () => Promise<LetterboxdImportResult | null>,
  ) => {
    try {
      // An automatic run may have begun meanwhile, perhaps for the name before.
      await letterboxd.ended()
      const counts = await start()
      if (counts) showMsg(t(success, { ...counts, feeds: counts.feedsAdded }))
    } catch (error) {
      // Giving up is not reported as a failure.
      if (error instanceof ImportGivenUp) return
      logFailure(`SyncLetterboxd ${kind} ERROR`, error)
      showMsg(t(letterboxdFailure(error, kind)))
    }
  }

  // Without an argument the text of the field is used. The switch passes its own, because it may
  // fall back to the saved name.
  const sync = async (typed = text) => {
    const name = normalizeLetterboxdUsername(typed)
    if (running) return
    if (!name) return showMsg(t('letterboxd_username_required'))
    if (name !== text) setText(name)
    // Both sides are normalized, so a saved name that differs only in its spelling before
    // normalizing is not taken for a new one, and its marks are kept.
    if (name !== normalizeLetterboxdUsername(letterboxdUsername)) {
      // Both steps are awaited before the run, since the importer is not handed the name. The last
      // guid and the synced guids are emptied so that the new name starts without the former one's
      // marks.
      await storeImportSettings({ letterboxdUsername: name, letterboxdLastGuid: '' })
      // The user is read from the store at this moment, after the wait above, and not from an
      // earlier render.
      await clearSyncedGuids(store.get(userInfoAtom).uid)
    }
    await run('rss', 'letterboxd_sync_success', () => startLetterboxdRssSync(database))
  }

  // Turning the switch on also syncs at once, and a name typed but not yet saved is saved on the
  // way. With neither a typed nor a saved name, sync only asks for one.
  const setAutomatic = (on: boolean) => {
    void storeImportSettings({ letterboxdAutoSync: on })
    // An emptied field leaves the saved name.
    if (on) void alone(() => sync(text.trim() || letterboxdUsername))
  }

  // The picker opens inside start, so it appears only after a run under way has ended, and its
  // errors get the import's failure text.
  const importArchive = () =>
    run('import', 'letterboxd_import_success', async () => {
      const file = await pickLetterboxdFile()
      return file && startLetterboxdFileImport(database, file)
    })

  // Zero is falsy, so this addition appears only from one unmatched entry up. The leading space
  // parts it from the result text it is appended to.
  const unmatched = result?.unmatched
    ? ` ${t('letterboxd_sync_result_unmatched', { count: result.unmatched })}`
    : ''
  // The mode keeps the two controls apart: during an RSS sync the name field is busy, during an
  // archive import it is merely disabled and the spinner shows in the archive row. The bar is
  // limited to the matching and writing stages.
  return (
    <ImportPage
      service="letterboxd"
      title="letterboxd_sync_title"
      name="sync_platform_letterboxd"
      description="letterboxd_sync_description"
      account={
        <AccountField
          value={text}
          onChangeText={setText}
          placeholder={t('letterboxd_username_placeholder')}
          maxLength={120}
          action={t('letterboxd_rss_sync_button')}
          onAction={() => void alone(() => sync())}
          busy={running && mode === 'rss'}
          disabled={running && mode !== 'rss'}
          testID="letterboxd-name"
        />
      }
      progress={
        <ImportProgress
          state={state}
          status={getLetterboxdStatusText(t, state)}
          bar={stage === 'matching' || stage === 'writing' ? { current, total } : undefined}
          result={
            result
              ? t('letterboxd_sync_result', { ...result, feeds: result.feedsAdded }) + unmatched
              : ''
          }
          lastSyncAt={letterboxdLastSyncAt}
        />
      }
    >
      <TipSwitch
        title="weread_auto_sync"
        tip="letterboxd_auto_sync_tip"
        value={setting.letterboxdAutoSync ?? false}
        onValueChange={setAutomatic}
        disabled={running}
        testID="letterboxd-auto"
      />
      <TipSwitch
        title="letterboxd_skip_reviews"
        tip="letterboxd_skip_reviews_tip"
        value={setting.letterboxdSkipReviews ?? false}
        onValueChange={(on) => void storeImportSettings({ letterboxdSkipReviews: on })}
        disabled={running}
        testID="letterboxd-skip-reviews"
      />
      <SettingRow
        title={t('letterboxd_import_file_button')}
        onPress={() => void pickAlone(importArchive)}
        trailing={running && mode === 'import' ? <Spinner /> : undefined}
        chevron={false}
        disabled={running}
        testID="letterboxd-archive"
      />
    </ImportPage>
  )
}
