/*
 * Draws the hub for moving records in and out: a row for each import service, then the export
 * group. Each row merges two sources, the saved import settings with account and last sync time,
 * and the live state of the importer. While an importer runs, its status text takes the subtitle;
 * otherwise the subtitle is composed from the settings. Pressing a row only opens that service's
 * own screen, no import starts here.
 */
import { useAtomValue } from 'jotai'
import { type TextKey, useText } from '@/i18n/i18n'
import { douban } from '@/importers/douban/state'
import { letterboxd } from '@/importers/letterboxd/state'
import { weread } from '@/importers/weread/state'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { useTimeAgo } from '@/kit/TimeAgo'
import { importSettingAtom } from '@/state/import-settings'
import { navigation } from '@/utils/navigation'
import { ExportGroup } from './export/ExportGroup'
import { useImportState } from './kit/useImportState'
import { PlatformRow } from './PlatformRow'
import { getDoubanStatusText, getLetterboxdStatusText, getWereadStatusText } from './status-texts'

/**
 * An empty string stands for no account. Callers pass trimmed values, so a saved name of nothing
 * but blanks counts as unconfigured.
 */
const bound = (account: string): TextKey =>
  account ? 'sync_status_bound' : 'sync_status_unconfigured'

/** What brings records in from other services, and what takes them out. */
export function DeliverScreen() {
  const t = useText()
  const setting = useAtomValue(importSettingAtom)
  const doubanState = useImportState(douban)
  const wereadState = useImportState(weread)
  const letterboxdState = useImportState(letterboxd)
  const { doubanLastSyncAt, wereadLastSyncAt, letterboxdLastSyncAt } = setting
  const doubanId = setting.doubanUserId?.trim() ?? ''
  const wereadKey = setting.wereadApiKey?.trim() ?? ''
  const letterboxdName = setting.letterboxdUsername?.trim() ?? ''
  // Hooks must run in the same order on each render, so the three times are worked out even for a
  // service that was never synced; the functions below decide whether to use them.
  const doubanAgo = useTimeAgo(doubanLastSyncAt)
  const wereadAgo = useTimeAgo(wereadLastSyncAt)
  const letterboxdAgo = useTimeAgo(letterboxdLastSyncAt)
  const last = (time: string) => t('weread_last_sync', { time })

  // The last sync wins over the account, and the account over the general description.
  const doubanText = () => {
    if (doubanLastSyncAt) return last(doubanAgo)
    if (doubanId) return t('sync_entry_douban_account', { id: doubanId })
    return t('sync_platform_douban_desc')
  }
  // The key only chooses between two texts and is not itself put on the screen.
  const wereadText = () => {
    if (wereadLastSyncAt) return last(wereadAgo)
    return t(wereadKey ? 'weread_never_synced' : 'sync_platform_weread_desc')
  }
  const letterboxdText = () => {
    if (letterboxdName) {
      const time = letterboxdLastSyncAt && ` · ${letterboxdAgo}`
      return `@${letterboxdName}${time || ''}`
    }
    // When a time is saved without a name, the row still shows that time, and its status below
    // reads imported rather than unconfigured. An archive import asks for no name.
    return letterboxdLastSyncAt ? last(letterboxdAgo) : t('sync_platform_letterboxd_desc')
  }

  return (
    <SettingPage title={t('import_export')} testID="deliver">
      <SettingGroup title={t('sync_platforms_section')}>
        <PlatformRow
          service="douban"
          title="sync_platform_douban"
          subtitle={doubanState.running ? getDoubanStatusText(t, doubanState) : doubanText()}
          status={bound(doubanId)}
          running={doubanState.running}
          onPress={() => navigation.navigate('DoubanSyncSetting')}
        />
        <PlatformRow
          service="weread"
          title="sync_platform_weread"
          subtitle={wereadState.running ? getWereadStatusText(t, wereadState) : wereadText()}
          status={bound(wereadKey)}
          running={wereadState.running}
          onPress={() => navigation.navigate('WereadSyncSetting')}
        />
        <PlatformRow
          service="letterboxd"
          title="sync_platform_letterboxd"
          subtitle={
            letterboxdState.running ? getLetterboxdStatusText(t, letterboxdState) : letterboxdText()
          }
          status={
            letterboxdLastSyncAt && !letterboxdName ? 'sync_status_imported' : bound(letterboxdName)
          }
          running={letterboxdState.running}
          onPress={() => navigation.navigate('LetterboxdSyncSetting')}
        />
      </SettingGroup>
      <ExportGroup />
    </SettingPage>
  )
}
