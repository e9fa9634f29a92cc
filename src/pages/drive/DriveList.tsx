/*
 * Shows entries of the cloud drive in a paged list and leaves to its caller both where they come
 * from and what a press does. Each page is asked for with the marker that the page before gave,
 * null for the first. A missing SDK and a failed request both end as a null answer; the text for
 * an empty list then tells the two apart.
 */
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { LoadAgain } from '@/kit/lists/LoadAgain'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import type { CloudDrive, DriveEntry, DrivePage } from '@/platform/cloud-drive'
import { AliPanSDK } from '@/services/cloud-drive'
import { createStyles, useTheme } from '@/theme/styles'
import { getFileSize } from '@/utils/text'

/** The drive sends no more at once. */
const FULL_PAGE = 100

/** All top folders have the same id; the drives have theirs. */
const idOf = ({ drive_id, file_id }: DriveEntry): string => `${drive_id}/${file_id}`

/**
 * `ask` gets the SDK only when there is one and may throw, as the list catches it.
 */
interface Props {
  ask: (drive: CloudDrive, marker: string | null) => Promise<DrivePage>
  onOpen: (entry: DriveEntry) => void
}

/** What lies in the user's cloud drive, page by page. */
export function DriveList({ ask, onOpen }: Props) {
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const { list, begin } = usePagedList(idOf, async (marker: string | null) => {
    if (!AliPanSDK) return null
    try {
      const { items, next_marker: next } = await ask(AliPanSDK, marker)
      // Another page is expected only after a full one that also has a marker: 100 entries with
      // marker `m` continue at `m`, whereas 40 entries end the list even if a marker came with
      // them. An empty marker counts as none.
      return { list: items, next: (items.length === FULL_PAGE && next) || null }
    } catch (error) {
      console.warn('[drive]:', error)
      // Null marks the page as failed, unlike an empty list, which would pass for a folder with
      // nothing in it.
      return null
    }
  })
  // The offer to load again replaces the usual empty view only after a failure. `begin` has the
  // list start over from its first page.
  return (
    <RefreshListView
      {...list}
      renderItem={({ item }) => <EntryRow entry={item} onPress={() => onOpen(item)} />}
      ListEmptyComponent={
        list.state === 'Failure' ? (
          <LoadAgain load={begin} text={t(AliPanSDK ? 'drive_failed' : 'drive_missing')} />
        ) : undefined
      }
      contentContainerStyle={{ paddingBottom: bottom }}
      testID="drive-list"
    />
  )
}

/**
 * Categories that are not named here, and entries without one, get the plain file icon.
 */
const ICONS: Record<string, IconName> = {
  video: 'file-video-outline',
  doc: 'file-document-outline',
}

function EntryRow({ entry, onPress }: { entry: DriveEntry; onPress: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  // Folders may come without category and size; a size of 0 is not shown.
  const { name, type, category = '', size = 0 } = entry
  const isFolder = type === 'folder'
  return (
    <Press style={styles.row} onPress={onPress} testID="drive-entry">
      <Icon
        name={isFolder ? 'folder' : (ICONS[category] ?? 'file-outline')}
        size={28}
        color={isFolder ? colors.brandText : colors.quietText}
      />
      <View style={styles.texts}>
        <Text style={styles.name}>{name}</Text>
        {size > 0 && <Text style={styles.size}>{getFileSize(size)}</Text>}
      </View>
      {isFolder && <Icon name="chevron-right" size={20} color={colors.inactiveColor} />}
    </Press>
  )
}

/**
 * `texts` takes the free width, which puts a folder's chevron at the right edge; names have no
 * line limit, so the row's height is a minimum and grows with them.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  texts: { flex: 1, gap: 2 },
  name: { ...fonts.title },
  size: { ...fonts.body, color: colors.quietText },
}))
