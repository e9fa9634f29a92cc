/*
 * Shows the names of a credit as rows that can be edited, moved and removed. The names themselves
 * live in the list handed in, and each action goes back to it by the row's id. What is kept here
 * is a map of the mounted inputs, which the return key uses to move the focus. A freshly added row
 * gets its focus another way: its id is reported through onNewRow and comes back as newRow.
 */
import { useRef } from 'react'
import { ScrollView, type TextInput, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { createStyles, useTheme } from '@/theme/styles'
import { GrowingInput } from './GrowingInput'
import { useKeptInView } from './useKeptInView'
import type { useMembers } from './useMembers'

interface Props {
  list: ReturnType<typeof useMembers>
  label: string
  /** The row that was just added takes the focus. */
  newRow: number | undefined
  onNewRow: (id: number) => void
}

/** Names one under the other. The return key leads to the next name, and after the last to a new one. */
export function NameRows({ list, label, newRow, onNewRow }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Keyed by id and not by position, since moving or removing a row shifts the positions of the
  // others.
  const inputs = useRef(new Map<number, TextInput>())
  const { scroller, row, focus } = useKeptInView()
  const { members } = list

  // With Ann and Bo, return in the first row focuses the second, and in the second adds a third. A
  // blank last row adds nothing, so pressing return again does not pile up empty rows. The new row
  // has no input yet to focus, and autoFocus works only on mounting, so its id must be reported
  // together with the adding.
  const leadOn = (index: number) => {
    const next = members[index + 1]
    if (next) inputs.current.get(next.id)?.focus()
    else if (members[index].text.trim()) onNewRow(list.add())
  }
  return (
    <ScrollView
      {...scroller}
      style={styles.list}
      contentContainerStyle={styles.rows}
      keyboardShouldPersistTaps="handled"
    >
      {members.map(({ id, text }, index) => (
        <View key={id} style={styles.row} onLayout={row(id)}>
          <GrowingInput
            ref={(input) => {
              // React passes null when a row's input goes away; dropping the entry keeps the map
              // to inputs that can still take the focus.
              if (input) inputs.current.set(id, input)
              else inputs.current.delete(id)
            }}
            style={styles.input}
            value={text}
            onChangeText={(next) => list.edit(id, next)}
            onFocus={() => focus(id)}
            onSubmitEditing={() => leadOn(index)}
            returnKeyType="next"
            placeholder={label}
            accessibilityLabel={`${label} ${index + 1}`}
            autoCapitalize="words"
            autoCorrect={false}
            autoFocus={id === newRow}
            testID={`entry-name-${index}`}
          />
          <IconButton
            name="chevron-up"
            size={18}
            onPress={() => list.move(id, -1)}
            disabled={index === 0}
            accessibilityLabel={t('entry_up')}
            testID={`entry-name-${index}-up`}
          />
          <IconButton
            name="chevron-down"
            size={18}
            onPress={() => list.move(id, 1)}
            disabled={index === members.length - 1}
            accessibilityLabel={t('entry_down')}
            testID={`entry-name-${index}-down`}
          />
          <IconButton
            name="close"
            size={18}
            color={colors.dangerText}
            onPress={() => list.remove(id)}
            accessibilityLabel={t('delete')}
            testID={`entry-name-${index}-remove`}
          />
        </View>
      ))}
    </ScrollView>
  )
}

/**
 * The list is as high as its rows until it reaches 318, then it scrolls. Five rows of one line
 * take 5 × 52 + 4 × 8 = 292; a sixth would make 352 and is cut off, which shows that there is
 * more.
 */
const useStyles = createStyles(({ colors }) => ({
  list: { flexGrow: 0, flexShrink: 1, maxHeight: 318 },
  rows: { gap: 8, paddingHorizontal: 16 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 14,
    borderRadius: 14,
    backgroundColor: colors.entryInner,
  },
  input: { flex: 1, paddingVertical: 12 },
}))
