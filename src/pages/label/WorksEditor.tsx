/*
 * Draws an editable list of works for screens that supply the managed list and a way to store its
 * changes. Rows, selection and the added and removed works all live in the Managed object that the
 * caller passes in; this page only reads them and calls toggle and finish. The caller's store
 * receives both change lists in one call, and managing ends only after it succeeds.
 */
import { useNavigation } from '@react-navigation/native'
import type { FlashListRef } from '@shopify/flash-list'
import { type ReactNode, useEffect, useRef } from 'react'
import { View } from 'react-native'
import type { MemberChange } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { Press } from '@/kit/Press'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { showMsg } from '@/utils/toast'
import { ItemSummary } from '@/views/ItemSummary'
import { ManagedPage } from '@/views/manage/ManagedPage'
import { PickFoot } from '@/views/manage/PickFoot'
import { SelectMark } from '@/views/manage/SelectMark'
import type { Managed } from '@/views/manage/useManaged'

interface Props {
  title: string
  works: Managed<UserItem>
  emptyText?: string
  /** Without it nothing can be added now. */
  onAdd?: () => void
  /**
   * Without it a long press on a work does nothing.
   */
  onLongPress?: (item: UserItem) => void
  /** Stores what was added and what was removed. */
  store: (change: MemberChange) => Promise<void>
  /** In the header, while nothing is managed. */
  action?: ReactNode
  /** Begins the names of the parts. */
  testID: string
}

/** The page of the works that have something in common, which is given to others and taken off these. */
export function WorksEditor({
  title,
  works,
  emptyText,
  onAdd,
  onLongPress,
  store,
  action,
  testID,
}: Props) {
  const styles = useStyles()
  const t = useText()
  const navigation = useNavigation()
  // rows is undefined until the caller's list has loaded; the default gives the list component an
  // array in the meantime.
  const { rows = [], added, removed, managing, selected } = works

  const list = useRef<FlashListRef<UserItem>>(null)
  // The number of added works at the last run of the effect. It is a ref because changing it must
  // not cause another render.
  const known = useRef(0)
  // Scrolls only when the number grows. Going from 0 to 2 added works scrolls; dropping one gives
  // 1, which is not above 2, so the list stays put; picking another makes it 2 again and scrolls
  // once more.
  useEffect(() => {
    // What was picked stands at the top, wherever the list was before.
    if (added.length > known.current) list.current?.scrollToOffset({ offset: 0, animated: false })
    known.current = added.length
  }, [added.length])

  const save = async () => {
    try {
      // Only a real change reaches store. Saving without one still ends managing and reports
      // success.
      if (added.length + removed.length > 0) await store({ add: added, delete: removed })
      // Comes after the awaited store, so a failure goes to the catch with the added and removed
      // works still in place for another try.
      works.finish()
      showMsg(t('save_success'))
    } catch (error) {
      tellFailure(`${testID} works`, error, 'save_failed')
    }
  }

  // The mark sits beside the pressable work and not inside it, so selecting doesn't open the work.
  // Pressing the work opens it even while managing.
  const renderItem = ({ item }: { item: UserItem }) => (
    <View style={styles.row}>
      {managing && (
        <SelectMark
          selected={selected.has(item.id)}
          onPress={() => works.toggle(item.id)}
          name={item.title}
          testID={`${testID}-work-select`}
        />
      )}
      <Press
        style={styles.work}
        onPress={() => navigation.navigate('UserItem', { item: item.id, mode: item.type })}
        onLongPress={onLongPress && (() => onLongPress(item))}
        testID={`${testID}-work`}
      >
        <ItemSummary item={item} />
      </Press>
    </View>
  )

  return (
    <ManagedPage
      title={title}
      managed={works}
      save={save}
      action={action}
      foot={<PickFoot managed={works} onAdd={onAdd} />}
      testID={`${testID}-works`}
    >
      <RowList
        ref={list}
        data={rows}
        renderItem={renderItem}
        keyExtractor={({ id }) => id}
        extraData={[managing, selected]}
        ListEmptyComponent={<EmptyView text={emptyText} />}
        testID={`${testID}-work-list`}
      />
    </ManagedPage>
  )
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  work: { flex: 1, paddingVertical: 8 },
}))
