/*
 * Lists every entry of SHEETS and CALLS as a row that opens it. Sheets are declarative: a row
 * stores an id, and Sheets receives it along with the functions that change it. Calls are
 * imperative: each is handed report and gives its answer through it. A bar at the foot shows the
 * latest answer and the number of dismissals, and moves with the keyboard.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { KeyboardTrackingView } from '@/kit/overlays/KeyboardTrackingView'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { createStyles } from '@/theme/styles'
import { CALLS, type Report } from './overlay-calls'
import { SHEETS, Sheets } from './Sheets'
import { Chapter } from './Specimen'

/** Opens every overlay in all its states; what was answered stands at the foot. */
export function OverlayShowcase() {
  const styles = useStyles()
  const t = useText()
  const [answer, setAnswer] = useState('')
  // The id of the sheet to show, a key of SHEETS; the empty string means none. One id for all
  // means that at most one is asked for at a time, and show can replace one by another directly.
  const [open, setOpen] = useState('')
  // Counted apart from answer, so that a dismissal can be told from an answer and a repeated one
  // is still noticed.
  const [dismissals, setDismissals] = useState(0)
  const [text, setText] = useState('')
  // String makes any answer visible, also false or undefined, which React would render as nothing.
  // Keyboard changes are reported here too, so they overwrite an overlay's answer.
  const report: Report = (given) => setAnswer(String(given))
  return (
    <View style={styles.page}>
      <Chapter>
        <SettingGroup title="Dialog, BottomSheet">
          {Object.entries(SHEETS).map(([id, name]) => (
            <SettingRow key={id} title={name} onPress={() => setOpen(id)} testID={`open-${id}`} />
          ))}
        </SettingGroup>
        {Object.entries(CALLS).map(([handle, calls]) => (
          <SettingGroup key={handle} title={handle}>
            {Object.entries(calls).map(([id, [name, call]]) => (
              <SettingRow
                key={id}
                title={name}
                onPress={() => void call(report)}
                testID={`open-${id}`}
              />
            ))}
          </SettingGroup>
        ))}
      </Chapter>
      <Sheets
        open={open}
        hide={() => setOpen('')}
        show={setOpen}
        dismissed={() => {
          // Clears the id just as hide does, but counts as well. Calling hide alone leaves the
          // count unchanged, which shows by which of the two ways a sheet was closed.
          setOpen('')
          setDismissals((count) => count + 1)
        }}
      />
      <KeyboardTrackingView
        onKeyBoardChange={({ show }) => report(`keyboard ${show}`)}
        style={styles.foot}
      >
        <View style={styles.answers}>
          <View style={styles.field}>
            <TextField
              value={text}
              onChangeText={setText}
              placeholder={t('input_placeholder')}
              testID="tracking-input"
            />
          </View>
          <Text style={styles.answer} numberOfLines={1} testID="answer">
            {answer}
          </Text>
          <Text style={styles.answer} testID="dismissals">
            {dismissals}
          </Text>
        </View>
      </KeyboardTrackingView>
    </View>
  )
}

/**
 * The answer is held to one line and 40% of the width, so a long one is cut and leaves room for
 * the text field beside it.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1 },
  foot: { backgroundColor: colors.entryPanel },
  answers: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
  },
  field: { flex: 1 },
  answer: { ...fonts.body, color: colors.quietText, maxWidth: '40%' },
}))
