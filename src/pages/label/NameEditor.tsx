/*
 * Draws the editing page for a set of named rows: a sortable list, a foot bar to add, move up and
 * delete, and a way to save. Order, selection and pending removals are held in `managed`, which
 * the caller creates, so this component works on that draft and keeps no state of its own. The
 * caller's `store` is reached only by saving, which passes it the ids of the remaining rows in
 * their order and the ids of the removed ones.
 */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { Button } from '@/kit/Button'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { EmptyView } from '@/kit/lists/EmptyView'
import { SortableFlatList } from '@/kit/lists/SortableFlatList'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { showMsg } from '@/utils/toast'
import { ManagedPage } from '@/views/manage/ManagedPage'
import { SelectMark } from '@/views/manage/SelectMark'
import type { Managed } from '@/views/manage/useManaged'
import { EditFoot } from './EditFoot'

/**
 * Handed to the list as the height of each row; `NameRow` sets none of its own and fills what it
 * is given.
 */
const ROW_HEIGHT = 52

const idsOf = (rows: readonly UserLabel[]): string[] => rows.map(({ id }) => id)

interface Props {
  managed: Managed<UserLabel>
  emptyText: string
  onAdd: () => void
  /**
   * Gets the whole row, not just its id, when its edit button is pressed.
   */
  onEdit: (row: UserLabel) => void
  /** Answers what keeps the selected rows from being removed. */
  refusal?: (selected: readonly UserLabel[]) => TextKey | undefined
  /** Stores the order and the removals; answers what went wrong with a part of them. */
  store: (ids: string[], removed: string[]) => Promise<TextKey | undefined>
  /** In the header, while nothing is managed. */
  action?: ReactNode
  testID: string
}

/** The page on which labels, groups or lists are added, named, put in order and removed. */
export function NameEditor({
  managed,
  emptyText,
  onAdd,
  onEdit,
  refusal,
  store,
  action,
  testID,
}: Props) {
  const t = useText()
  // Rows that are still undefined count as none, so the empty notice stands until they arrive.
  const { rows = [], removed, managing, selected } = managed

  // The caller may object before anything changes. Its reason is then shown and the selection
  // stays, so the user can adjust it. Without an objection the rows leave the draft, and `store`
  // hears of them only on saving.
  const remove = () => {
    const reason = refusal?.(rows.filter(({ id }) => selected.has(id)))
    if (reason) showMsg(t(reason))
    else managed.removeSelected()
  }
  // Tells two kinds of failure apart. A key answered by `store` means that a part went wrong: its
  // text is shown and managing goes on. An exception skips `finish` as well and is told through
  // `tellFailure`. Only a run without either ends the managing and reports success.
  const save = async () => {
    try {
      const failure = await store(idsOf(rows), idsOf(removed))
      // What could not be removed can be tried again.
      if (!failure) managed.finish()
      showMsg(t(failure ?? 'save_success'))
    } catch (error) {
      tellFailure('label order', error, 'save_failed')
    }
  }

  // Moving to the top acts on the same selection as deleting, so it too is disabled while nothing
  // is selected.
  return (
    <ManagedPage
      managed={managed}
      save={save}
      action={action}
      foot={
        <EditFoot managed={managed} onAdd={onAdd} onRemove={remove}>
          <Button
            kind="plain"
            title={t('label_group_top')}
            onPress={managed.moveSelectedUp}
            disabled={selected.size === 0}
            testID="manage-top"
          />
        </EditFoot>
      }
      testID={testID}
    >
      {rows.length === 0 ? (
        <EmptyView text={emptyText} />
      ) : (
        <SortableFlatList
          data={rows}
          itemHeight={ROW_HEIGHT}
          keyExtractor={({ id }) => id}
          nameOf={({ content }) => content}
          keysMove={managing}
          onSortEnd={managed.arrange}
          renderItem={({ item }) => (
            <NameRow
              name={item.content}
              managing={managing}
              selected={selected.has(item.id)}
              onToggle={() => managed.toggle(item.id)}
              onEdit={() => onEdit(item)}
            />
          )}
          testID="names"
        />
      )}
    </ManagedPage>
  )
}

interface NameRowProps {
  name: string
  managing: boolean
  selected: boolean
  onToggle: () => void
  onEdit: () => void
}

/**
 * Shows the bare name until managing starts; only then do the selection mark, the edit button and
 * the handle appear around it.
 */
function NameRow({ name, managing, selected, onToggle, onEdit }: NameRowProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={styles.row} testID="name-row">
      {managing && (
        <SelectMark selected={selected} onPress={onToggle} name={name} testID="name-select" />
      )}
      <Text style={styles.name} numberOfLines={1}>
        {name}
      </Text>
      {managing && (
        <>
          <IconButton
            name="square-edit-outline"
            size={20}
            color={colors.quietText}
            onPress={onEdit}
            accessibilityLabel={`${t('edit')} ${name}`}
            testID="name-edit"
          />
          <View style={styles.handle}>
            <Icon name="menu" size={22} color={colors.quietText} />
          </View>
        </>
      )}
    </View>
  )
}

/**
 * The name takes all the width between the mark and the buttons and is cut to one line, so the row
 * keeps its fixed height.
 */
const useStyles = createStyles(({ colors }) => ({
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.entryLine,
  },
  name: { flex: 1, paddingHorizontal: 4 },
  handle: { width: 44, alignItems: 'center' },
}))
