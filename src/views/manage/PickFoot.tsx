/*
 * Chooses the buttons under a managed list from three things: whether it is being managed, what is
 * selected, and whether adding is possible. Deleting here only takes rows out of the arrangement;
 * the stored ones stay until the page saves.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { FootBar } from './FootBar'
import type { Managed } from './useManaged'

interface Props {
  managed: Managed<{ id: string }>
  /** Without it nothing can be added now. */
  onAdd?: () => void
}

/** Under the works of a list or a label: adds works, and selects and removes those that are there. */
export function PickFoot({ managed, onAdd }: Props) {
  const styles = useStyles()
  const t = useText()
  const { managing, selected } = managed
  const rows = managed.rows ?? []
  // `every` is true for an empty list, so without the length check a list with no rows would offer
  // to deselect all.
  const all = rows.length > 0 && rows.every(({ id }) => selected.has(id))
  // Delete and add share one place. With two rows selected it is delete; with none it is add, or a
  // disabled delete when `onAdd` is missing. FootBar's `actions` text changes along with it, for
  // example from "manage add" to "manage delete".
  const deletes = selected.size > 0 || !onAdd
  return (
    <FootBar actions={`${managing ? 'manage' : ''} ${deletes ? 'delete' : 'add'}`}>
      {managing ? (
        <Button
          kind="plain"
          title={t(all ? 'shared_list_deselect_all' : 'shared_list_select_all')}
          onPress={() => managed.select(all ? [] : rows.map(({ id }) => id))}
          testID="manage-all"
        />
      ) : (
        rows.length > 0 && (
          <Button kind="plain" title={t('manage')} onPress={managed.start} testID="manage" />
        )
      )}
      {selected.size > 0 && (
        <Text style={styles.count} testID="manage-count">
          {t('shared_list_selected_count', { count: selected.size })}
        </Text>
      )}
      <View style={styles.gap} />
      {deletes ? (
        <Button
          kind="destructive"
          style={styles.plain}
          title={t('delete')}
          onPress={managed.removeSelected}
          disabled={selected.size === 0}
          testID="manage-delete"
        />
      ) : (
        <Button kind="plain" title={t('new_add')} onPress={onAdd} testID="manage-add" />
      )}
    </FootBar>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  count: { ...fonts.subtitle, color: colors.quietText },
  gap: { flex: 1 },
  plain: { backgroundColor: 'transparent' },
}))
