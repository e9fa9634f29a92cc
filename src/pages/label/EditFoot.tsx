/*
 * Draws the bar at the foot of an editing page, in one of two forms. Normally it offers to start
 * managing and to add a row; while managing, it shows how many rows are selected, the caller's own
 * actions and the delete button. The state lives in `managed`, and adding and removing are left to
 * the caller.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { FootBar } from '@/views/manage/FootBar'
import type { Managed } from '@/views/manage/useManaged'

interface Props {
  /**
   * Asks no more of a row than its id, so rows of different kinds fit.
   */
  managed: Managed<{ id: string }>
  onAdd: () => void
  onRemove: () => void
  /** What else can be done with the selected rows. */
  children?: ReactNode
}

/** Under the names of labels, groups, lists or channels: adds one, and removes those that are selected. */
export function EditFoot({ managed, onAdd, onRemove, children }: Props) {
  const styles = useStyles()
  const t = useText()
  // Rows may still be undefined; they then count as none, and the button for managing stays away.
  const { rows = [], managing, selected } = managed
  if (managing) {
    return (
      <FootBar actions="manage">
        <Text style={styles.count} numberOfLines={1} testID="manage-count">
          {selected.size > 0 && t('shared_list_selected_count', { count: selected.size })}
        </Text>
        {children}
        <Button
          kind="destructive"
          style={styles.plain}
          title={t('delete')}
          onPress={onRemove}
          disabled={selected.size === 0}
          testID="manage-delete"
        />
      </FootBar>
    )
  }
  return (
    <FootBar actions="add">
      {rows.length > 0 && (
        <Button kind="plain" title={t('manage')} onPress={managed.start} testID="manage" />
      )}
      <View style={styles.gap} />
      <Button kind="plain" title={t('new_add')} onPress={onAdd} testID="manage-add" />
    </FootBar>
  )
}

/**
 * `count` stretches even without text and `gap` does so in the other form, which keeps the buttons
 * at the right end.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  count: { ...fonts.subtitle, flex: 1, paddingHorizontal: 20, color: colors.quietText },
  gap: { flex: 1 },
  plain: { backgroundColor: 'transparent' },
}))
