/*
 * Edits a field that is one text, and reports it while it is being typed. The sheet keeps the text
 * exactly as typed, while the form receives it trimmed. A summary gets a higher box, a character
 * count and a button that brings back the text the field opened with.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Input } from '@/kit/Input'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { type EntryFields, isRequired } from '@/works/entry-fields'
import type { EntryKey } from '@/works/entry-layouts'
import { EntrySheet, type SheetFrame } from './EntrySheet'

interface Props extends SheetFrame {
  name: EntryKey
  fields: EntryFields
  value: string
  original: string
  apply: (text: string) => void
}

/** For the summary, and for credits that are one text. */
export function TextSheet({ name, fields, value, original, apply, ...frame }: Props) {
  const styles = useStyles()
  const t = useText()
  // Kept apart from value, which is trimmed: were the input to show value, a space typed at the
  // end would vanish before the next word. Value is read on mounting only.
  const [text, setText] = useState(value)
  const label = t(fields.labels[name])
  const isSummary = name === 'desc'
  // Spreading counts code points, so an emoji that takes two units in length counts as one.
  const count = [...text].length

  // With a value of "Dune", typing a space after it changes the box but reports nothing; "Dune 2"
  // is reported. The button for the original text comes through here too, so restoring counts as a
  // change like any other.
  const type = (next: string) => {
    setText(next)
    if (next.trim() !== value) apply(next.trim())
  }
  return (
    <EntrySheet {...frame} title={label}>
      <View style={styles.body}>
        <Input
          style={[styles.box, isSummary && styles.summary]}
          value={text}
          onChangeText={type}
          placeholder={label}
          accessibilityLabel={label}
          multiline
          autoFocus
          textAlignVertical="top"
          testID="entry-text"
        />
        {isRequired(name, fields.type) && (
          <Text style={styles.hint}>{t('record_edit_input_need')}</Text>
        )}
      </View>
      {isSummary && (
        <View style={styles.foot}>
          <Text style={styles.hint} testID="entry-count">
            {t(count === 1 ? 'entry_char' : 'entry_chars', { count })}
          </Text>
          <Button
            kind="plain"
            title={t('entry_original')}
            onPress={() => type(original)}
            disabled={text === original}
            testID="entry-original"
          />
        </View>
      )}
    </EntrySheet>
  )
}

/**
 * The summary's box starts at 343 and can shrink to the minimum of 120.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  // Above the keyboard the box gets lower and scrolls in itself.
  body: { flexShrink: 1, paddingHorizontal: 16, gap: 8 },
  box: {
    minHeight: 120,
    flexShrink: 1,
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderRadius: 14,
    lineHeight: Number(fonts.title.fontSize) * 1.5,
    backgroundColor: colors.entryInner,
  },
  summary: { height: 343 },
  hint: { ...fonts.body, color: colors.quietText },
  foot: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: 16,
  },
}))
