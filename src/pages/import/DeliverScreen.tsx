import { useAtomValue } from 'jotai'
import { type TextKey, useText } from '@/i18n/i18n'
import { getDoubanSyncState, subscribeDoubanSync } from '@/importers/douban/state'
import { getLetterboxdSyncState, subscribeLetterboxdSync } from '@/importers/letterboxd/state'
import { getWereadSyncState, subscribeWereadSync } from '@/importers/weread/state'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { useTimeAgo } from '@/kit/TimeAgo'
import { importSettingAtom } from '@/state/import-settings'
import { navigation } from '@/utils/navigation'
import { ExportGroup } from './export/ExportGroup'
import { useImportState } from './kit/useImportState'
import { PlatformRow } from './PlatformRow'
import { getDoubanStatusText, getLetterboxdStatusText, getWereadStatusText } from './status-texts'

const bound = (account: string): TextKey =>
  account ? 'sync_status_bound' : 'sync_status_unconfigured'

/** What brings records in from other services, and what takes them out. */
export function DeliverScreen() {
  const t = useText()
  const setting = useAtomValue(importSettingAtom)
  const douban = useImportState(subscribeDoubanSync, getDoubanSyncState)
  const weread = useImportState(subscribeWereadSync, getWereadSyncState)
  const letterboxd = useImportState(subscribeLetterboxdSync, getLetterboxdSyncState)
  const { doubanLastSyncAt, wereadLastSyncAt, letterboxdLastSyncAt } = setting
  const doubanId = setting.doubanUserId?.trim() ?? ''
  const wereadKey = setting.wereadApiKey?.trim() ?? ''
  const letterboxdName = setting.letterboxdUsername?.trim() ?? ''
  const doubanAgo = useTimeAgo(doubanLastSyncAt)
  const wereadAgo = useTimeAgo(wereadLastSyncAt)
  const letterboxdAgo = useTimeAgo(letterboxdLastSyncAt)
  const last = (time: string) => t('weread_last_sync', { time })

  const doubanText = () => {
    if (doubanLastSyncAt) return last(doubanAgo)
    if (doubanId) return t('sync_entry_douban_account', { id: doubanId })
    return t('sync_platform_douban_desc')
  }
  const wereadText = () => {
    if (wereadLastSyncAt) return last(wereadAgo)
    return t(wereadKey ? 'weread_never_synced' : 'sync_platform_weread_desc')
  }
  const letterboxdText = () => {
    if (letterboxdName) {
      const time = letterboxdLastSyncAt && ` · ${letterboxdAgo}`
      return `@${letterboxdName}${time || ''}`
    }
    return letterboxdLastSyncAt ? last(letterboxdAgo) : t('sync_platform_letterboxd_desc')
  }

  return (
    <SettingPage title={t('import_export')} testID="deliver">
      <SettingGroup title={t('sync_platforms_section')}>
        <PlatformRow
          service="douban"
          title="sync_platform_douban"
          subtitle={douban.running ? getDoubanStatusText(t, douban) : doubanText()}
          status={bound(doubanId)}
          running={douban.running}
          onPress={() => navigation.navigate('DoubanSyncSetting')}
        />
        <PlatformRow
          service="weread"
          title="sync_platform_weread"
          subtitle={weread.running ? getWereadStatusText(t, weread) : wereadText()}
          status={bound(wereadKey)}
          running={weread.running}
          onPress={() => navigation.navigate('WereadSyncSetting')}
        />
        <PlatformRow
          service="letterboxd"
          title="sync_platform_letterboxd"
          subtitle={letterboxd.running ? getLetterboxdStatusText(t, letterboxd) : letterboxdText()}
          status={
            letterboxdLastSyncAt && !letterboxdName ? 'sync_status_imported' : bound(letterboxdName)
          }
          running={letterboxd.running}
          onPress={() => navigation.navigate('LetterboxdSyncSetting')}
        />
      </SettingGroup>
      <ExportGroup />
    </SettingPage>
  )
}
