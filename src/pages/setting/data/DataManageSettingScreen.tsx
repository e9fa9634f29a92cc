/*
 * Shows the page for syncing by hand and for managing backups. The user id leads to the list of
 * local archives and the time of the cloud copy; both the archives and the function that reads
 * them again go into the actions, so the rows change after a backup or a deletion. Every press is
 * handed to those actions, which ask, show progress and report; the page itself only draws.
 */
import { useAtomValue } from 'jotai'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { useTimeAgo } from '@/kit/TimeAgo'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import { type NmUser, withNm } from '@/views/user-context'
import { type Archive, sizeText } from './archives'
import { useArchives } from './useArchives'
import { useDataActions } from './useDataActions'

/** Syncs by hand, and the backups of the record. */
export const DataManageSettingScreen = withNm(({ user }: { user: NmUser }) => {
  const t = useText()
  const styles = useStyles()
  const { uid } = useAtomValue(userInfoAtom)
  const { archives, cloudTime, list } = useArchives(uid)
  // Gets the same archives that are drawn below, so that clearing them removes just what the user
  // sees, and `list` to refresh them afterwards.
  const actions = useDataActions(user, uid, archives, list)
  // Both sync rows share one title and differ in the kind put in brackets after it.
  const syncTitle = (kind: string) => `${t('data_manage_sync')}(${kind})`

  // The cloud time is an empty string until a copy has been found, so the row says that there is
  // none while the storage is still being asked. The button that deletes all archives is there
  // only when the list has at least one.
  return (
    <SettingPage title={t('setting_data')} testID="data-setting">
      <SettingGroup>
        <SettingRow
          icon="refresh"
          title={t('data_manage_refresh')}
          onPress={actions.refresh}
          testID="data-refresh"
        />
        <SettingRow
          icon="cloud-sync-outline"
          title={syncTitle(t('data_manage_sync_inc'))}
          onPress={actions.syncChanges}
          testID="data-sync"
        />
        <SettingRow
          icon="cloud-sync"
          title={syncTitle(t('data_manage_sync_full'))}
          onPress={actions.syncAll}
          testID="data-sync-all"
        />
      </SettingGroup>
      <SettingGroup>
        <SettingRow
          icon="cloud-upload"
          title={t('data_manage_backup')}
          value={t('data_manage_backup_label')}
          onPress={actions.backUp}
          testID="backup-now"
        />
        <SettingRow
          title={t('data_mamage_backup_cloud')}
          value={
            cloudTime ? DateFormatter(cloudTime, 'YYYY-MM-DD HH:mm') : t('data_mamage_backup_empty')
          }
          testID="backup-cloud"
        />
        <SettingRow
          title={t('data_mamage_backup_local')}
          value={t('data_mamage_backup_empty')}
          trailing={
            archives.length > 0 ? (
              <Button
                kind="plain"
                style={styles.lastButton}
                title={t('data_manage_delete_backup')}
                onPress={actions.removeAll}
                testID="backup-clear"
              />
            ) : undefined
          }
          testID="backup-local"
        />
        {archives.map((archive) => (
          <ArchiveRow key={archive.path} archive={archive} actions={actions} />
        ))}
      </SettingGroup>
    </SettingPage>
  )
})

/**
 * Only the two actions that concern a single archive; the type is derived from the hook, so a
 * change of their signatures shows up here.
 */
interface ArchiveRowProps {
  archive: Archive
  actions: Pick<ReturnType<typeof useDataActions>, 'remove' | 'recover'>
}

/**
 * A component of its own because the relative time comes from a hook: hooks cannot be called in a
 * loop over archives whose number changes.
 */
function ArchiveRow({ archive, actions }: ArchiveRowProps) {
  const styles = useStyles()
  const t = useText()
  const time = useTimeAgo(archive.modified)
  // Each archive has the same two buttons, so the spoken label adds the time, which tells a screen
  // reader's user which archive a button belongs to.
  const buttonOf = (title: string) => ({
    title,
    accessibilityLabel: `${title}, ${time}`,
  })
  return (
    <View style={styles.archive} testID="archive">
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.time}>
          {time}
        </Text>
        <Text style={styles.size}>{sizeText(archive.size)}</Text>
      </View>
      <View style={styles.buttons}>
        <Button
          {...buttonOf(t('delete'))}
          kind="plain"
          style={styles.button}
          onPress={() => actions.remove(archive)}
          testID="archive-delete"
        />
        <Button
          {...buttonOf(t('data_manage_recover'))}
          kind="plain"
          style={styles.lastButton}
          onPress={() => actions.recover(archive)}
          testID="archive-recover"
        />
      </View>
    </View>
  )
}

/**
 * Used as padding and, negated, as the margin of the last button: 10 inside and -10 outside cancel
 * out, so its text ends at the row's own padding of 16 while the area to press keeps its size.
 */
const BUTTON_PADDING = 10

/**
 * In `archive`, the texts grow to fill the line and the buttons have an automatic left margin,
 * which keeps them at the right edge even when they wrap onto a line of their own.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  /** Where it is too narrow, the buttons stand below. */
  archive: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingVertical: 4,
  },
  texts: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    maxWidth: '100%',
    minHeight: 36,
  },
  time: { flexGrow: 1, flexShrink: 1 },
  size: { ...fonts.subtitle, color: colors.quietText, minWidth: 80, textAlign: 'right' },
  buttons: { flexDirection: 'row', marginLeft: 'auto' },
  button: { paddingHorizontal: BUTTON_PADDING },
  /** Its text ends where the others do. */
  lastButton: { paddingHorizontal: BUTTON_PADDING, marginRight: -BUTTON_PADDING },
}))
