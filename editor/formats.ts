import type { CommandProps, Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Attrs, Node } from '@tiptap/pm/model'
import type { Selection } from '@tiptap/pm/state'
import { MOST_INDENT } from '../src/views/notes/note-css'

/** The paragraph or title in which the selection begins. */
function firstBlock({ $from, from, to }: Selection): Node {
  let first: Node | undefined
  // Where all is selected, it begins before the first one.
  $from.doc.nodesBetween(from, to, (node) => {
    if (node.isTextblock) first ??= node
    return !first
  })
  return first ?? $from.parent
}

/** The formats at the selection, as the app's toolbar names them. */
export function activeFormats(editor: Editor): string {
  const { $from } = editor.state.selection
  const block = firstBlock(editor.state.selection)
  // Without one, text stands on the left.
  const align = block.attrs.align === 'left' ? '' : String(block.attrs.align ?? '')
  const lists: string[] = []
  for (let depth = $from.depth; depth > 0; depth--) {
    const { name } = $from.node(depth).type
    if (LISTS.includes(name)) lists.push(name)
  }
  const fonts = ['bold', 'italic', 'underline'].filter((name) => editor.isActive(name))
  return [
    block.type.name === 'heading' ? `h${block.attrs.level}` : '',
    ...fonts,
    align && `align${align[0]?.toUpperCase()}${align.slice(1)}`,
    // Only the innermost list is the one that the buttons change.
    lists[0] ?? '',
    editor.isActive('blockquote') ? 'blockQuote' : '',
  ]
    .filter(Boolean)
    .join('|')
}

type Change = (props: CommandProps) => boolean

/** Changes each paragraph and heading of the selection; false when none can change. */
const changeBlocks =
  (next: (attributes: Attrs) => Attrs | null): Change =>
  ({ tr, dispatch }) => {
    let changed = false
    tr.doc.nodesBetween(tr.selection.from, tr.selection.to, (node, position) => {
      if (!('align' in node.attrs)) return true
      const attributes = next(node.attrs)
      if (attributes) {
        changed = true
        if (dispatch) tr.setNodeMarkup(position, undefined, { ...node.attrs, ...attributes })
      }
      return false
    })
    return changed
  }

const align = (name: string | null): Change => changeBlocks(() => ({ align: name }))

const INDENT_STEP = 24

function indent(step: 1 | -1): Change {
  const moveBlocks = changeBlocks(({ indent: now }) => {
    const next = Math.min(Math.max(Number(now) + step * INDENT_STEP, 0), MOST_INDENT)
    return next === now ? null : { indent: next }
  })
  return (props) => {
    if (!props.editor.isActive('listItem')) return moveBlocks(props)
    const { commands } = props
    return step === 1 ? commands.sinkListItem('listItem') : commands.liftListItem('listItem')
  }
}

const heading =
  (level: 1 | 2 | 3 | 4): Change =>
  ({ tr, commands }) => {
    const { type, attrs } = firstBlock(tr.selection)
    const isOn = type.name === 'heading' && attrs.level === level
    return isOn ? commands.setParagraph() : commands.setHeading({ level })
  }

const LISTS = ['bulletList', 'orderedList']

const list =
  (name: string): Change =>
  ({ tr, chain }) => {
    const { $from, $to } = tr.selection
    const range = $from.blockRange($to)
    const blocks = range?.parent.content.content.slice(range.startIndex, range.endIndex) ?? []
    const isBeyond =
      range?.parent.type.name !== 'listItem' && blocks.some(({ type }) => LISTS.includes(type.name))
    // A list among other blocks would as a whole become one entry.
    const start = isBeyond ? chain().clearNodes() : chain()
    return start.toggleList(name, 'listItem').run()
  }

const changes = new Map<string, Change>([
  ['Heading 1', heading(1)],
  ['Heading 2', heading(2)],
  ['Heading 3', heading(3)],
  ['Heading 4', heading(4)],
  ['Font bold', ({ commands }) => commands.toggleBold()],
  ['Font italic', ({ commands }) => commands.toggleItalic()],
  ['Font underline', ({ commands }) => commands.toggleUnderline()],
  ['Align left', align(null)],
  ['Align center', align('center')],
  ['Align right', align('right')],
  ['Align justify', align('justify')],
  ['List bulletList', list('bulletList')],
  ['List orderedList', list('orderedList')],
  ['Indent indent', indent(1)],
  ['Indent outdent', indent(-1)],
  ['BlockQuote', ({ commands }) => commands.toggleBlockquote()],
])

const never: Change = () => false
const changeFor = (args: readonly unknown[]): Change => changes.get(args.join(' ')) ?? never

/** Whether a format can be applied at the selection: tried out, and not shown. */
export const canChange = (editor: Editor, args: readonly unknown[]): boolean =>
  editor.chain().setMeta('preventDispatch', true).command(changeFor(args)).run()

/** Applies a format, or takes it away; each time is a step of its own for undo. */
export const change = (editor: Editor, args: readonly unknown[]): boolean =>
  editor
    .chain()
    .command(({ tr }) => Boolean(closeHistory(tr)))
    .command(changeFor(args))
    .scrollIntoView()
    .run()
