/*
 * Edits a credit that holds several names, either row by row or as one text in a box. Both views
 * work on the same list from useMembers, which gets the field's value and the apply function to
 * report to. Whether its paste is null decides which view is shown. The head, with the mode switch
 * and the count, stays in place in both.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Input } from '@/kit/Input'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { type EntryFields, fieldText, isRequired } from '@/works/entry-fields'
import type { CreditKey } from '@/works/entry-layouts'
import { countText } from './count-text'
import { EntrySheet, type SheetFrame } from './EntrySheet'
import { NameRows } from './NameRows'
import { useMembers } from './useMembers'

interface Props extends SheetFrame {
  name: CreditKey
  fields: EntryFields
  value: readonly string[]
  apply: (names: string[]) => void
}

/** Credits whose label says by itself that there should be one. */
const SELF_EVIDENT = ['entry_actor', 'entry_performer']

/** A credit of several names: one after the other, or a whole list pasted into a box. */
export function NamesSheet({ name, fields, value, apply, ...frame }: Props) {
  const styles = useStyles()
  const t = useText()
  const list = useMembers(value, apply)
  // A credit without names starts with the focus on the row whose id is 0. If there are names, no
  // row takes the focus on opening, and the keyboard stays down until one is tapped or added.
  const [newRow, setNewRow] = useState(value.length === 0 ? 0 : undefined)
  const label = t(fields.labels[name])
  // Compared with null because an empty box is an empty string and still means the paste view.
  const pastes = list.paste !== null
  // The hint is for required credits. Under a label such as entry_actor it is left out while rows
  // are shown, but appears with the box; under other labels it appears in both views.
  const hasHint =
    isRequired(name, fields.type) && (pastes || !SELF_EVIDENT.includes(fields.labels[name]))

  // The count is taken from list.names and not from the rows. Adding a row puts its id into
  // newRow, as the return key in NameRows does, so both ways focus the new row.
  return (
    <EntrySheet {...frame} title={label}>
      <View style={styles.head}>
        <Button
          kind="plain"
          title={t(pastes ? 'entry_single' : 'entry_bulk')}
          onPress={list.switchMode}
          testID="entry-names-mode"
        />
        <Text style={styles.quiet} testID="entry-names-count">
          {countText(t, list.names.length, fields.teamCredits.includes(name))}
        </Text>
      </View>
      {list.paste === null ? (
        <>
          <NameRows list={list} label={label} newRow={newRow} onNewRow={setNewRow} />
          <View style={styles.foot}>
            <Button
              kind="plain"
              icon="plus"
              title={fieldText(t, 'entry_add', label)}
              onPress={() => setNewRow(list.add())}
              testID="entry-names-add"
            />
            {list.canUndo && (
              <Button
                kind="plain"
                title={t('entry_undo')}
                onPress={list.undo}
                testID="entry-names-undo"
              />
            )}
          </View>
        </>
      ) : (
        <View style={styles.paste}>
          <Text style={styles.quiet}>{fieldText(t, 'entry_bulk_hint', label)}</Text>
          <Input
            style={styles.box}
            value={list.paste}
            onChangeText={list.type}
            placeholder={t('record_edit_input_prefix')}
            accessibilityLabel={label}
            multiline
            autoFocus
            textAlignVertical="top"
            testID="entry-names-box"
          />
        </View>
      )}
      {hasHint && <Text style={styles.hint}>{t('record_edit_input_need')}</Text>}
    </EntrySheet>
  )
}

/**
 * The box may shrink below its 244 when the sheet runs short of room. Its line height follows the
 * title font: 16 gives 24.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingRight: 20,
  },
  foot: { flexDirection: 'row', flexWrap: 'wrap' },
  paste: { flexShrink: 1, gap: 10, paddingHorizontal: 16 },
  box: {
    height: 244,
    flexShrink: 1,
    borderRadius: 14,
    paddingHorizontal: 14,
    paddingVertical: 12,
    lineHeight: Number(fonts.title.fontSize) * 1.5,
    backgroundColor: colors.entryInner,
  },
  quiet: { ...fonts.body, color: colors.quietText },
  hint: { ...fonts.body, color: colors.quietText, paddingHorizontal: 20, paddingTop: 6 },
}))
