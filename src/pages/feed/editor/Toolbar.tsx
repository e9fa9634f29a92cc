/*
 * Shows the row of editing buttons and the two panels that can cover it. One `useFormats` call
 * feeds them all: its tokens become flags for the lit buttons, and most format presses go back
 * through the same object, while undo, redo and blur go straight to the page with `command`. A
 * single `panel` state names the open panel, so two are never open together. The row stays mounted
 * under an open panel and is only hidden from screen readers.
 */
import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { onDomEvent } from '@/platform/dom-events'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { ALIGNMENTS } from '@/views/notes/note-css'
import { deriveParagraphStyleState, deriveTextStyleState } from './format-state'
import { insertPictures } from './insert-pictures'
import { ToolButton, ToolSeparator } from './ToolButton'
import { ToolPanel } from './ToolPanel'
import { command, type Formats, useFormats } from './useFormats'

/**
 * One level makes several names: 2 gives the tool `heading2`, the icon `format-header-2` and the
 * flag `h2Active`.
 */
const HEADINGS = [1, 2, 3, 4] as const
/**
 * Each name is the tool, a part of the icon and of the flag (`bold` reads `boldActive`), and the
 * style sent to the page, so a new one must fit all four.
 */
const FONTS = ['bold', 'italic', 'underline'] as const

interface Props {
  /** Whether one of the buttons has the focus. */
  onFocusChange?: (focused: boolean) => void
}

/** The editing buttons, just above the keyboard. */
export function Toolbar({ onFocusChange }: Props) {
  const styles = useStyles()
  const bar = useRef<View>(null)
  const formats = useFormats()
  const [panel, setPanel] = useState<'text' | 'paragraph' | null>(null)
  // Here the two states serve the entry buttons alone. These stay lit for a format whose own
  // button is out of sight in a closed panel.
  const text = deriveTextStyleState(formats.tokens)
  const paragraph = deriveParagraphStyleState(formats.tokens)
  // Makes the handler for one panel. With the text panel open, `toggle('text')` gives null and
  // `toggle('paragraph')` changes to the other panel. It works from the state inside the updater,
  // so quick presses each see the result of the one before.
  const toggle = (name: 'text' | 'paragraph') => () =>
    setPanel((open) => (open === name ? null : name))

  // A browser takes the focus from the text with each press, and the selection loses its look.
  useEffect(() => onDomEvent(bar.current, 'mousedown', (event) => event.preventDefault()), [])

  // The blur is sent first but not waited for, so the scanner opens even when the page gives no
  // answer.
  const scan = () => {
    command('blur')
    navigation.navigate('Scanner', { mode: 1, from: 'FeedInput' })
  }
  // Focus events bubble from the buttons to the bar, so going from one button to the next reports
  // false and then true.
  return (
    <View
      ref={bar}
      style={styles.bar}
      role="toolbar"
      onFocus={() => onFocusChange?.(true)}
      onBlur={() => onFocusChange?.(false)}
      testID="note-toolbar"
    >
      <View style={styles.row} aria-hidden={panel !== null}>
        <ToolButton
          tool="undo"
          icon="undo-variant"
          ready={formats.steps.undo}
          onPress={() => command('transaction', 'undo')}
        />
        <ToolButton
          tool="redo"
          icon="redo-variant"
          ready={formats.steps.redo}
          onPress={() => command('transaction', 'redo')}
        />
        <ToolButton
          tool="text"
          icon="format-letter-case"
          active={text.entryActive}
          expanded={panel === 'text'}
          onPress={toggle('text')}
        />
        <ToolButton
          tool="paragraph"
          icon={paragraph.entryIcon}
          active={paragraph.entryActive}
          expanded={panel === 'paragraph'}
          onPress={toggle('paragraph')}
        />
        <ToolButton
          tool="quote"
          icon="format-quote-close"
          active={formats.tokens.has('blockQuote')}
          onPress={formats.quote}
        />
        <ToolButton tool="image" icon="image" onPress={insertPictures} />
        <ToolButton tool="ocr" icon="ocr" onPress={scan} />
        <ToolButton tool="keyboard" icon="keyboard-close" onPress={() => command('blur')} />
      </View>
      <ToolPanel open={panel === 'text'} onToggle={toggle('text')} testID="text-panel">
        <TextTools formats={formats} />
      </ToolPanel>
      <ToolPanel
        open={panel === 'paragraph'}
        onToggle={toggle('paragraph')}
        testID="paragraph-panel"
      >
        <ParagraphTools formats={formats} />
      </ToolPanel>
    </View>
  )
}

/**
 * Keeps no state of its own: a press hands the level or style to `formats`, and the button lights
 * up when new tokens come down.
 */
function TextTools({ formats }: { formats: Formats }) {
  const state = deriveTextStyleState(formats.tokens)
  return (
    <>
      {HEADINGS.map((level) => (
        <ToolButton
          key={level}
          tool={`heading${level}`}
          icon={`format-header-${level}`}
          active={state[`h${level}Active`]}
          onPress={() => formats.heading(level)}
        />
      ))}
      <ToolSeparator />
      {FONTS.map((style) => (
        <ToolButton
          key={style}
          tool={style}
          icon={`format-${style}`}
          active={state[`${style}Active`]}
          onPress={() => formats.font(style)}
        />
      ))}
    </>
  )
}

/**
 * Without an alignment token `activeAlign` is 'left', so plain text counts as left-aligned. The
 * indent buttons get no `active`, because the derived state holds no flag for them.
 */
function ParagraphTools({ formats }: { formats: Formats }) {
  const { activeAlign, bulletActive, orderedActive } = deriveParagraphStyleState(formats.tokens)
  return (
    <>
      {ALIGNMENTS.map((align) => (
        <ToolButton
          key={align}
          tool={align}
          icon={`format-align-${align}`}
          active={activeAlign === align}
          onPress={() => formats.align(align)}
        />
      ))}
      <ToolSeparator />
      <ToolButton
        tool="bulletList"
        icon="format-list-bulleted"
        active={bulletActive}
        onPress={() => formats.list('bulletList')}
      />
      <ToolButton
        tool="orderedList"
        icon="format-list-numbered"
        active={orderedActive}
        onPress={() => formats.list('orderedList')}
      />
      <ToolSeparator />
      <ToolButton
        tool="outdent"
        icon="format-indent-decrease"
        onPress={() => formats.indent('outdent')}
      />
      <ToolButton
        tool="indent"
        icon="format-indent-increase"
        onPress={() => formats.indent('indent')}
      />
    </>
  )
}

/**
 * The panels fill the bar absolutely, so the row alone gives it its height. A closed panel rests
 * 50 points lower, and `overflow: 'hidden'` keeps it from showing outside the bar while it slides.
 */
const useStyles = createStyles(({ colors, dark }) => ({
  bar: {
    backgroundColor: dark ? colors.card : colors.background,
    borderTopWidth: dark ? StyleSheet.hairlineWidth : 0,
    borderTopColor: 'rgba(255,255,255,0.16)',
    overflow: 'hidden',
  },
  row: { flexDirection: 'row', justifyContent: 'space-evenly', paddingVertical: 4 },
}))
