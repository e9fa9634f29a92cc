/*
 * Lists the tabs of a draft in a bottom sheet, where they can be sorted, hidden, edited and
 * deleted. It holds no state: each action works out the changed part of the draft and hands it to
 * onChange, and the list redraws from the draft that comes back. Editing and adding leave through
 * onEdit, so the form for a tab lives elsewhere.
 */
import { builtKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { IconButton } from '@/kit/IconButton'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { createStyles, useTheme } from '@/theme/styles'
import type { HeadTab } from '@/types/head-tab'
import { ArrangeList } from './ArrangeList'
import { removeTab, toggleEntry, type ViewDraft } from './view-draft'

interface Props {
  visible: boolean
  close: () => void
  title: string
  /**
   * Needed whole and not just its tabs, because deleting a tab also takes away the labels kept
   * under its key.
   */
  draft: ViewDraft
  /** Null when it would leave Home without a tab. */
  onChange: (part: Partial<ViewDraft> | null) => void
  /** Without a tab it makes a new one. */
  onEdit: (tab?: HeadTab) => void
}

/** All tabs of Home; those that the user made can be edited and deleted. */
export function HeadTabSheet({ visible, close, title, draft, onChange, onEdit }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // A tab with content shows that as its title, the others a translation found through their key.
  // Only a tab with a filter gets the delete and edit buttons. The add button wraps onEdit in a
  // function of its own, so that the press event is not taken for a tab to edit.
  return (
    <BottomSheet visible={visible} close={close} title={title} testID="head-tab-sheet">
      <ArrangeList
        entries={draft.headTabs}
        lookOf={({ key, hidden, content }) => ({
          key,
          hidden,
          title: content ?? t(builtKey(`tab_${key}`)),
        })}
        onSort={(headTabs) => onChange({ headTabs })}
        onToggle={({ key }) => {
          // Toggling the last tab in sight gives null in place of a list.
          const headTabs = toggleEntry(draft.headTabs, key)
          // The null must go on to the parent, which answers it with a message; wrapped in an
          // object it would wipe the tabs of the draft.
          onChange(headTabs && { headTabs })
        }}
        renderEnd={(tab) =>
          tab.filter && (
            <>
              <IconButton
                name="delete-outline"
                size={22}
                color={colors.subText}
                onPress={() => onChange(removeTab(draft, tab.key))}
                accessibilityLabel={`${t('delete')} ${tab.content}`}
                testID={`arrange-${tab.key}-delete`}
              />
              <IconButton
                name="circle-edit-outline"
                size={22}
                color={colors.subText}
                onPress={() => onEdit(tab)}
                accessibilityLabel={`${t('edit')} ${tab.content}`}
                testID={`arrange-${tab.key}-edit`}
              />
            </>
          )
        }
      />
      <Button
        kind="secondary"
        icon="plus"
        title={t('add')}
        onPress={() => onEdit()}
        style={styles.add}
        testID="record-add-category"
      />
    </BottomSheet>
  )
}

const useStyles = createStyles(() => ({
  add: { marginHorizontal: 16, marginTop: 12 },
}))
