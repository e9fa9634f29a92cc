/*
 * Shows the user's labels under foldable group headers, two cards to a row, with a search field
 * above. One live query brings both labels and groups; groupLabelSections sorts them into sections
 * by the search text, and labelTabRows flattens these into header and card rows for a single list.
 * Fold state, search text and the dialog's subject live here and are passed down. Counts are read
 * separately, so the cards can appear before their numbers do.
 */
import type { FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useMemo, useRef, useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { readLabelUses } from '@/db/label-uses'
import { ofKind } from '@/db/of-kind'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { SearchBar } from '@/kit/SearchBar'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { isLabel } from '@/utils/label-kinds'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { useAnswer } from '@/views/useLive'
import { useRows } from '@/views/useRows'
import { addLabel, editLabel } from '../label-changes'
import { useSearchText } from '../useSearchText'
import { LabelCard, NO_USES } from './LabelCard'
import { LabelDialog } from './LabelDialog'
import { LabelGroupHeader } from './LabelGroupHeader'
import { groupLabelSections, type LabelTabRow, labelTabRows, UNGROUPED_ID } from './label-sections'

/**
 * Closing changes visible alone, so the label and group last asked about stay until the next
 * opening.
 */
interface Asked {
  visible: boolean
  /** The label that is edited; without one a label is added. */
  label?: UserLabel
  /**
   * The group chosen at first. It is an empty string when a label is added outside the groups.
   */
  groupId?: string
}

/** The user's labels under their groups. */
export function LabelsTab() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const list = useRef<FlashListRef<LabelTabRow>>(null)
  const [search, searchSoon] = useSearchText(list)
  // An id that is missing here counts as open, so groups start unfolded and a new one needs no
  // entry.
  const [collapsed, setCollapsed] = useState<Readonly<Record<string, boolean>>>({})
  const [dialog, setDialog] = useState<Asked>({ visible: false })
  // Undefined until the first count is done. The cards get that undefined as it is, which tells
  // them to count for themselves if they are opened early.
  const uses = useAnswer(['user_items', 'feeds'], readLabelUses).answer
  const stored = useRows(
    'user_labels',
    (query) =>
      ofKind(query, 'label', 'group').where('content', '!=', '').orderBy('created_at', 'desc'),
    '',
    ['items', 'options', 'content'],
  )

  // Converted again only when the query gives a new result, not at each keystroke or fold.
  const rows = useMemo(() => (stored ?? []).map((row) => row.toPureData()), [stored])
  const searching = search.trim() !== ''
  const { groups, sections } = groupLabelSections(rows, search, t('label_ungrouped'))
  // A search opens every section so that no match stays hidden. The folds are left as they were in
  // collapsed and apply again once the search is cleared.
  const lines = labelTabRows(sections, (id) => searching || !collapsed[id])

  const add = (groupId = '') => setDialog({ visible: true, groupId })
  // The label's present group is passed on, so the dialog opens with its chip chosen.
  const edit = (label: UserLabel) =>
    setDialog({ visible: true, label, groupId: label.options.groupId })
  const confirmLabelDialog = async (name: string, groupId: string) => {
    const { label } = dialog
    // The rows hold groups too, and a name is to be compared with labels only. The list is not
    // narrowed by the search, so labels out of sight count as well.
    const labels = rows.filter(isLabel)
    const refusal = label
      ? await editLabel(database, labels, label, name, groupId)
      : await addLabel(database, labels, name, groupId)
    if (refusal) {
      showMsg(t(refusal))
      return
    }
    // Unfolds the section where the label now belongs, as it would otherwise vanish into a folded
    // one. Moving a label from group a to none gives '' against 'a', so the ungrouped section
    // opens; a mere rename compares equal and leaves the folds alone.
    if (!label || groupId !== (label.options.groupId ?? '')) {
      setCollapsed((groups) => ({ ...groups, [groupId || UNGROUPED_ID]: false }))
    }
    setDialog({ ...dialog, visible: false })
    showMsg(t(label ? 'record_update_success' : 'add_success'))
  }

  const renderRow = (row: LabelTabRow) => {
    if (row.type === 'header') {
      // The same id keys the fold state and the add button. For a section that is not a real
      // group, adding passes '' instead, since its id is no group to store. While searching the
      // plus button is left out.
      const { id } = row.group
      return (
        <LabelGroupHeader
          group={row.group}
          collapsed={!searching && !!collapsed[id]}
          onToggle={() => setCollapsed((groups) => ({ ...groups, [id]: !groups[id] }))}
          onAdd={searching ? undefined : () => add(row.sectionType === 'group' ? id : '')}
        />
      )
    }
    // Cards share the width evenly, so a lone one would stretch across the row. The empty slot
    // takes the second half: one label fills the left side and the right stays blank.
    return (
      <View style={styles.pair}>
        {row.labels.map((label) => (
          <LabelCard
            key={label.id}
            uid={uid}
            item={label}
            uses={uses && (uses.get(label.id) ?? NO_USES)}
            onEdit={edit}
          />
        ))}
        {row.labels.length === 1 && <View style={styles.slot} />}
      </View>
    )
  }

  // Comes after all the hooks, which React needs to run in the same order at each render. An empty
  // result is not undefined, so it goes on to the list and its empty text.
  if (!stored) return <Loading />
  return (
    <View style={styles.page} testID="label-tab">
      <SearchBar
        containerStyle={styles.search}
        onChangeText={searchSoon}
        testID="label-tab-search"
      />
      <RowList
        ref={list}
        data={lines}
        renderItem={({ item }) => renderRow(item)}
        keyExtractor={({ key }) => key}
        getItemType={({ type }) => type}
        extraData={[uses, collapsed, searching]}
        contentContainerStyle={{ paddingBottom: bottom + 24 }}
        ListEmptyComponent={
          searching ? (
            <EmptyView text={t('rank_empty')} />
          ) : (
            <EmptyView text={t('label_empty')}>
              <Button icon="plus" title={t('label_new')} onPress={() => add()} testID="label-new" />
            </EmptyView>
          )
        }
        testID="label-list"
      />
      <LabelDialog
        visible={dialog.visible}
        initialName={dialog.label?.content}
        initialGroupId={dialog.groupId}
        groups={groups}
        onConfirm={confirmLabelDialog}
        onDismiss={() => setDialog({ ...dialog, visible: false })}
      />
    </View>
  )
}

/**
 * The slot has the same flex as a card, which keeps a single card as wide as those in full rows.
 */
const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  search: { marginHorizontal: 16, marginVertical: 8 },
  pair: { flexDirection: 'row', gap: 10, paddingBottom: 10 },
  slot: { flex: 1 },
}))
