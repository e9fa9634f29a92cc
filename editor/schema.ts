import { type AnyExtension, Extension, Mark, Node } from '@tiptap/core'
import { StarterKit } from '@tiptap/starter-kit'
import { noteAddress } from '../src/views/notes/note-address'
import { ALIGNMENTS, MOST_INDENT, pictureCss, writePictureCss } from '../src/views/notes/note-css'

/** Takes an element only when a note may have its address. */
const withAddress =
  (use: Parameters<typeof noteAddress>[0], name: string) => (element: HTMLElement) => {
    const address = noteAddress(use, element.getAttribute(name))
    return address !== undefined && { [name]: address }
  }

/** Taken by `withAddress`, not as it stands in the note. */
const address = { default: null, parseHTML: () => null }

/** By itself the editor reads digits as a number, and a picture's name can be too long for one. */
const text = (name: string) => ({
  default: null,
  parseHTML: (element: HTMLElement) => element.getAttribute(name),
})

const size = { width: text('width'), height: text('height') }

/** Nothing in it takes a picture out of its place. */
const pictureStyle = (name: string) => ({
  default: null,
  parseHTML: (element: HTMLElement) =>
    writePictureCss(pictureCss(element.getAttribute(name) ?? '')) || null,
})

const BlockStyle = Extension.create({
  name: 'blockStyle',
  addGlobalAttributes: () => [
    {
      types: ['paragraph', 'heading', 'codeBlock'],
      attributes: {
        align: {
          default: null,
          parseHTML: ({ style }) => ALIGNMENTS.find((name) => name === style.textAlign) ?? null,
          renderHTML: ({ align }) => (align ? { style: `text-align: ${align}` } : {}),
        },
        indent: {
          default: 0,
          parseHTML: ({ style }) => {
            const indent = Number.parseFloat(style.marginLeft) || 0
            return Math.min(Math.max(indent, 0), MOST_INDENT)
          },
          renderHTML: ({ indent }) => (indent ? { style: `margin-left: ${indent}px` } : {}),
        },
      },
    },
  ],
})

const Link = Mark.create({
  name: 'link',
  inclusive: false,
  addAttributes: () => ({ href: address }),
  parseHTML: () => [{ tag: 'a[href]', getAttrs: withAddress('link', 'href') }],
  renderHTML: ({ HTMLAttributes }) => ['a', HTMLAttributes, 0],
})

const Picture = Node.create({
  name: 'image',
  group: 'block',
  draggable: true,
  addAttributes: () => ({
    src: address,
    alt: text('alt'),
    ...size,
    style: pictureStyle('style'),
    wrapperstyle: pictureStyle('wrapperstyle'),
  }),
  parseHTML: () => [{ tag: 'img[src]', getAttrs: withAddress('picture', 'src') }],
  renderHTML: ({ HTMLAttributes }) => ['img', HTMLAttributes],
})

/** A page inside an older note: kept as it is, but only named here. */
const Embed = Node.create({
  name: 'embed',
  group: 'block',
  atom: true,
  addAttributes: () => ({ src: address, srcdoc: text('srcdoc'), ...size }),
  parseHTML: () => [
    { tag: 'iframe[srcdoc]' },
    { tag: 'iframe[src]', getAttrs: withAddress('page', 'src') },
  ],
  renderHTML: ({ HTMLAttributes }) => ['iframe', HTMLAttributes],
  addNodeView:
    () =>
    ({ node }) => {
      const dom = document.createElement('div')
      dom.className = 'embed'
      dom.textContent = node.attrs.srcdoc ? 'HTML' : String(node.attrs.src)
      return { dom }
    },
})

const script = (name: string, tag: string) =>
  Mark.create({
    name,
    parseHTML: () => [{ tag }],
    renderHTML: () => [tag, 0],
  })

/** Text of a title that is not bold; what is made bold in it lies inside. */
const Light = Mark.create({
  name: 'light',
  priority: 1001,
  parseHTML: () => [
    {
      tag: 'span',
      getAttrs: ({ style }) => style.fontWeight === 'normal' && null,
      consuming: false,
    },
  ],
  renderHTML: () => ['span', { style: 'font-weight: normal' }, 0],
})

/** Notes from elsewhere have titles in lists, and styles in code. */
const LOOSER: Record<string, object> = {
  listItem: { content: 'block+' },
  codeBlock: { marks: 'bold italic underline strike link subscript superscript small' },
  code: { excludes: '' },
}

const Kit = StarterKit.extend({
  addExtensions() {
    return (this.parent?.() ?? []).map((extension) => extension.extend(LOOSER[extension.name]))
  },
})

/** What a note can hold. Whatever is not named here does not get into the page. */
export const extensions: AnyExtension[] = [
  Kit.configure({ link: false, heading: { levels: [1, 2, 3, 4, 5, 6] } }),
  BlockStyle,
  Link,
  Picture,
  Embed,
  Light,
  script('subscript', 'sub'),
  script('superscript', 'sup'),
  script('small', 'small'),
]
