/*
 * Renders all sample dialogs and sheets side by side and lets one string, `open`, decide which is
 * visible. Each compares it with a different id, so at most one shows at a time. The component
 * holds no such state itself: its buttons ask the owner through `hide` and `show`, and the
 * overlays report their closing through `dismissed`. The owner must change `open` in answer, or
 * nothing moves.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { Dialog } from '@/kit/overlays/Dialog'
import { PickerAction, PickerBar } from '@/kit/overlays/PickerBar'
import { SheetIconButton } from '@/kit/overlays/SheetHeader'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { createStyles } from '@/theme/styles'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { SENTENCE } from './samples'

/** The dialogs and sheets that `Sheets` can open. */
export const SHEETS: Record<string, string> = {
  dialog: 'Dialog',
  'dialog-form': 'A form that a tap beside it leaves open',
  sheet: 'Sheet',
  'sheet-long': 'As high as the screen',
  'sheet-picker': 'With a row of actions',
  'sheet-narrow': 'Floating',
}

/**
 * The ids passed around here are the keys of `SHEETS`. A string that matches none of them, such as
 * an empty one, leaves everything closed.
 */
interface Props {
  /** Which of them shows. */
  open: string
  /**
   * Used by the first dialog alone, to open itself again.
   */
  show: (id: string) => void
  /**
   * Asks for closing from a button inside. It differs from `dismissed`, which the overlays call
   * themselves.
   */
  hide: () => void
  /** It has closed, whatever closed it. */
  dismissed: () => void
}

/**
 * A new sample needs an entry in `SHEETS` and an element here whose `visible` test uses the same
 * id; with only one of the two it cannot be opened or is not offered.
 */
export function Sheets({ open, show, hide, dismissed }: Props) {
  const styles = useStyles()
  const t = useText()
  // Serves as the body text, and in the long sheet also as the title. There the body repeats it 60
  // times so that the content has to scroll.
  const sentence = SENTENCE
  return (
    <>
      <Dialog
        visible={open === 'dialog'}
        onDismiss={dismissed}
        containerStyle={styles.content}
        accessibilityLabel="Dialog"
      >
        <Text>{sentence}</Text>
        <Button
          title="Alert"
          onPress={() => Alert.show({ title: t('record_delete_confirm') })}
          testID="dialog-alert"
        />
        <Button
          kind="secondary"
          title="visible = false, true"
          onPress={() => {
            // Closes the dialog and asks for it again 100 ms later, to show that it can return
            // while it may still be leaving. The pause matters: with both calls in the same
            // handler React could merge the updates, and the dialog would never see `visible` turn
            // false.
            hide()
            setTimeout(() => show('dialog'), 100)
          }}
          testID="dialog-toggle"
        />
      </Dialog>
      <Dialog
        visible={open === 'dialog-form'}
        onDismiss={dismissed}
        containerStyle={styles.content}
        useKeyboardAvoiding
        closeOnBackgroundPress={false}
        accessibilityLabel={t('rename')}
      >
        <NameForm finish={hide} />
      </Dialog>
      <BottomSheet
        visible={open === 'sheet'}
        close={dismissed}
        title={t('rating')}
        trailing={
          <SheetIconButton
            name="refresh"
            onPress={() => showMsg(t('save_success'))}
            accessibilityLabel={t('loading_again')}
            testID="sheet-refresh"
          />
        }
      >
        <View style={styles.content}>
          <Text>{sentence}</Text>
          <Button title={t('save')} onPress={hide} testID="sheet-hide" />
        </View>
      </BottomSheet>
      <BottomSheet
        visible={open === 'sheet-long'}
        close={dismissed}
        title={sentence}
        trailing={
          <PickerAction primary onPress={hide}>
            {t('save')}
          </PickerAction>
        }
      >
        <ScrollView contentContainerStyle={styles.content}>
          <Text>{sentence.repeat(60)}</Text>
        </ScrollView>
      </BottomSheet>
      <Dialog
        visible={open === 'sheet-picker'}
        bottom
        onDismiss={dismissed}
        accessibilityLabel="PickerBar"
      >
        <PickerBar>
          <PickerAction secondary onPress={hide}>
            {t('cancel')}
          </PickerAction>
          <PickerAction primary disabled>
            {t('confirm')}
          </PickerAction>
        </PickerBar>
        <View style={styles.content}>
          <Text>{sentence}</Text>
        </View>
      </Dialog>
      <Dialog
        visible={open === 'sheet-narrow'}
        bottom
        width="90%"
        onDismiss={dismissed}
        accessibilityLabel="Dialog"
      >
        <View style={styles.content}>
          <Text>{sentence}</Text>
        </View>
      </Dialog>
    </>
  )
}

/**
 * Stands in the dialog that ignores taps on its background, so the confirm button is the way out
 * that the form itself offers. `finish` gets no argument: the typed name stays in this component
 * and is not handed on. The field takes the focus at once, which brings up the keyboard that the
 * dialog is told to avoid.
 */
function NameForm({ finish }: { finish: () => void }) {
  const t = useText()
  const [name, setName] = useState('')
  return (
    <>
      <TextField
        label={t('rename')}
        value={name}
        onChangeText={setName}
        autoFocus
        testID="form-name"
      />
      <Button title={t('confirm')} onPress={finish} testID="form-ok" />
    </>
  )
}

/**
 * Goes to the first two dialogs as their container style, and in the others to a view or scroller
 * inside, so that a header or a row of actions can reach the edges.
 */
const useStyles = createStyles(() => ({
  content: { padding: 16, gap: 12 },
}))
