/*
 * Shows a bottom sheet with a name field and, if there are groups, a row of chips to choose one.
 * LabelDialog passes its visibility to the sheet and everything else to DialogContent, which holds
 * the draft name and group in its own state. Nothing is checked or stored here: confirming hands
 * both values to onConfirm, and the caller decides whether to hide the sheet.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { useAlone } from '@/kit/useAlone'
import { createStyles } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import { LabelChips } from '../LabelChips'

interface ContentProps {
  initialName?: string
  /** Empty for a label without a group. */
  initialGroupId?: string
  groups?: readonly LabelRef[]
  /** The caller closes the dialog once the change is stored. */
  onConfirm: (name: string, groupId: string) => Promise<void>
}

/**
 * Visibility belongs to the caller. A refused change can therefore leave the sheet open with the
 * draft still in it.
 */
interface Props extends ContentProps {
  visible: boolean
  onDismiss: () => void
}

/** Asks for a label's name and group. */
export function LabelDialog({ visible, onDismiss, ...content }: Props) {
  const t = useText()
  return (
    <BottomSheet
      visible={visible}
      close={onDismiss}
      useKeyboardAvoiding
      accessibilityLabel={t('label_input_title')}
      testID="label-dialog"
    >
      <DialogContent {...content} />
    </BottomSheet>
  )
}

/**
 * Stands for no group among the chips, which need an id of their own. Outside the chips the same
 * choice is an empty string, so it is translated both ways: '' marks this chip as chosen, and
 * pressing it sets ''.
 */
const UNGROUPED = 'none'

/**
 * Rendered beneath BottomSheet rather than merged into LabelDialog, so that useCloseDialog runs
 * inside the sheet.
 */
function DialogContent({
  initialName = '',
  initialGroupId = '',
  groups = [],
  onConfirm,
}: ContentProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  // The initial values are read at mount alone. Later changes to the props, such as a new list of
  // groups, do not touch what the user has typed or chosen.
  const [name, setName] = useState(initialName)
  // A group that has gone leaves its labels without one.
  const [groupId, setGroupId] = useState(() =>
    groups.some(({ id }) => id === initialGroupId) ? initialGroupId : '',
  )
  const { alone } = useAlone()
  // The bar's button and the keyboard's done key both come through here, so they share one alone
  // guard. The name is passed as typed; trimming is left to the caller.
  const confirm = () => alone(() => onConfirm(name, groupId))
  return (
    <>
      <AnswerBar
        title={t('label_input_title')}
        cancel={close}
        confirm={confirm}
        testID="label-dialog"
      />
      <View style={styles.body}>
        <TextField
          value={name}
          onChangeText={setName}
          placeholder={t('input_placeholder')}
          accessibilityLabel={t('label_input_title')}
          maxLength={40}
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
          spellCheck={false}
          returnKeyType="done"
          onSubmitEditing={confirm}
          autoFocus
          testID="label-name"
        />
        {groups.length > 0 && (
          <>
            <Text style={styles.title}>{t('label_group')}</Text>
            <ScrollView
              style={styles.groups}
              contentContainerStyle={styles.chips}
              keyboardShouldPersistTaps="handled"
            >
              <LabelChips
                labels={[{ id: UNGROUPED, label: '', content: t('label_ungrouped') }, ...groups]}
                chosen={new Set([groupId || UNGROUPED])}
                onPress={(id) => setGroupId(id === UNGROUPED ? '' : id)}
                testID="label-dialog-group"
              />
            </ScrollView>
          </>
        )}
      </View>
    </>
  )
}

/**
 * The groups scroll once they are higher than 128, and a flexGrow of 0 keeps the ScrollView from
 * taking up the free height of the sheet.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  body: { flexShrink: 1, paddingHorizontal: 16, paddingTop: 8, gap: 12 },
  title: { ...fonts.subtitle, color: colors.quietText },
  groups: { flexGrow: 0, maxHeight: 128 },
  // The chips take presses a little below themselves.
  chips: { paddingBottom: 4 },
}))
