import { escapeHtml } from '@/utils/text'
import { attributes } from '@/views/notes/draft-html'
import {
  type ListBlock,
  type NoteBlock,
  PICTURE_MARGIN,
  type PictureBlock,
  type Run,
  readNote,
  type TextBlock,
} from '@/views/notes/note-blocks'
import { writePictureCss } from '@/views/notes/note-css'

function runHtml({ text, href, small, ...run }: Run, { tag }: TextBlock): string {
  const piece = escapeHtml(text)
  const tags = [
    run.bold && 'strong',
    run.italic && 'em',
    run.underline && 'u',
    run.strike && 's',
    run.code && 'code',
    small,
  ]
  const styled = tags.reduce<string>(
    (html, name) => (name ? `<${name}>${html}</${name}>` : html),
    tag === 'pre' ? piece : piece.replaceAll('\n', '<br>'),
  )
  const html = href ? `<a${attributes({ href })}>${styled}</a>` : styled
  const isLight = run.bold === false && /^h\d$/.test(tag)
  return isLight ? `<span style="font-weight: normal;">${html}</span>` : html
}

function textHtml(block: TextBlock): string {
  const { tag, runs, align, indent } = block
  if (runs.length === 0) return '<p></p>'
  const style = [align && `text-align: ${align};`, indent && `margin-left: ${indent}px;`]
  const text = runs.map((run) => runHtml(run, block)).join('')
  return `<${tag}${attributes({ style: style.filter(Boolean).join(' ') })}>${text}</${tag}>`
}

function pictureHtml({ src, alt, width, style, wrapperStyle }: PictureBlock): string {
  const beside = (margin?: number) => (margin === PICTURE_MARGIN ? undefined : margin)
  return `<img${attributes({
    src,
    alt,
    width: width ?? style.width,
    style: writePictureCss({ ...style, width: undefined }),
    wrapperstyle: writePictureCss({
      marginTop: beside(wrapperStyle.marginTop),
      marginBottom: beside(wrapperStyle.marginBottom),
    }),
  })}>`
}

function listHtml({ tag, items }: ListBlock): string {
  const entries: string[] = []
  for (const { marked, blocks } of items) {
    const html = blocksHtml(blocks)
    // What stands between two entries belongs to the first.
    if (marked || entries.length === 0) entries.push(html)
    else entries.push(`${entries.pop()}${html}`)
  }
  if (entries.length === 0) return ''
  return `<${tag}>${entries.map((html) => `<li>${html}</li>`).join('')}</${tag}>`
}

function blockHtml(block: NoteBlock): string {
  switch (block.tag) {
    case 'img':
      return pictureHtml(block)
    case 'iframe': {
      const { source, width, height } = block
      const page = 'uri' in source ? { src: source.uri } : { srcdoc: source.html }
      return `<iframe${attributes({ ...page, width, height })}></iframe>`
    }
    case 'ul':
    case 'ol':
      return listHtml(block)
    case 'blockquote':
      return `<blockquote>${blocksHtml(block.blocks)}</blockquote>`
    case 'hr':
      return '<hr>'
    default:
      return textHtml(block)
  }
}

const blocksHtml = (blocks: readonly NoteBlock[]): string => blocks.map(blockHtml).join('')

/** More than anybody writes; what is shown of a note has less room. */
const MOST_NESTING = 50

/** A stored note as the editor takes it: all that its readers see. One without HTML has its plain text. */
export async function editableHtml(html: string, plain = ''): Promise<string> {
  const blocks = await readNote(html, { mostNesting: MOST_NESTING })
  return blocks.length > 0 ? blocksHtml(blocks) : escapeHtml(plain)
}
