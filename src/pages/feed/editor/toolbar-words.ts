import type { TextKey } from '@/i18n/i18n'

/** What screen readers call the buttons of the toolbar. */
export const TOOLS = {
  undo: 'note_tool_undo',
  redo: 'note_tool_redo',
  text: 'note_tool_text',
  paragraph: 'note_tool_paragraph',
  quote: 'note_tool_quote',
  image: 'note_tool_image',
  ocr: 'note_tool_ocr',
  keyboard: 'note_tool_keyboard',
  heading1: 'note_tool_heading_1',
  heading2: 'note_tool_heading_2',
  heading3: 'note_tool_heading_3',
  heading4: 'note_tool_heading_4',
  bold: 'note_tool_bold',
  italic: 'note_tool_italic',
  underline: 'note_tool_underline',
  left: 'note_tool_left',
  center: 'note_tool_center',
  right: 'note_tool_right',
  justify: 'note_tool_justify',
  bulletList: 'note_tool_bullet_list',
  orderedList: 'note_tool_ordered_list',
  outdent: 'note_tool_outdent',
  indent: 'note_tool_indent',
  close: 'entry_close',
} satisfies Record<string, TextKey>
