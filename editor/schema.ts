import { type AnyExtension, Extension, Mark, Node } from '@tiptap/core'
import { StarterKit } from '@tiptap/starter-kit'

const ALIGNMENTS = ['center', 'right', 'justify']
const INDENT_STEP = 24
export const MOST_INDENTS = 8

/** Addresses that the app may follow or load; everything else in a note stays behind. */
const LINK = /^(https?:\/\/|mailto:)/i
const PAGE = /^https?:\/\//i
const PICTURE = /^(https?:\/\/|data:image\/(png|jpe?g|gif|webp);base64,)/i

/** Takes an element only when its address is one of these; older notes have addresses without "https:". */
const withAddress = (name: string, allowed: RegExp) => (element: HTMLElement) => {
  const address = (element.getAttribute(name) ?? '').trim().replace(/^\/\//, 'https://')
  return allowed.test(address) ? { [name]: address } : false
}

/** Taken by `withAddress`, not as it stands in the note. */
const address = { default: null, parseHTML: () => null }

/** By itself the editor reads digits as a number, and a picture's name can be too long for one. */
const text = (name: string) => ({
  default: null,
  parseHTML: (element: HTMLElement) => element.getAttribute(name),
})

const size = { width: text('width'), height: text('height') }

const BlockStyle = Extension.create({
  name: 'blockStyle',
  addGlobalAttributes: () => [
    {
      types: ['paragraph', 'heading'],
      attributes: {
        align: {
          default: null,
          parseHTML: ({ style }) => ALIGNMENTS.find((name) => name === style.textAlign) ?? null,
          renderHTML: ({ align }) => (align ? { style: `text-align: ${align}` } : {}),
        },
        indent: {
          default: 0,
          parseHTML: ({ style }) => {
            const steps = Math.round(Number.parseFloat(style.marginLeft) / INDENT_STEP)
            return Math.min(Math.max(steps || 0, 0), MOST_INDENTS)
          },
          renderHTML: ({ indent }) =>
            indent ? { style: `margin-left: ${indent * INDENT_STEP}px` } : {},
        },
      },
    },
  ],
})

const Link = Mark.create({
  name: 'link',
  inclusive: false,
  addAttributes: () => ({ href: address }),
  parseHTML: () => [{ tag: 'a[href]', getAttrs: withAddress('href', LINK) }],
  renderHTML: ({ HTMLAttributes }) => ['a', HTMLAttributes, 0],
})

const Picture = Node.create({
  name: 'image',
  group: 'block',
  draggable: true,
  addAttributes: () => ({ src: address, alt: text('alt'), ...size }),
  parseHTML: () => [{ tag: 'img[src]', getAttrs: withAddress('src', PICTURE) }],
  renderHTML: ({ HTMLAttributes }) => ['img', HTMLAttributes],
})

/** A page inside an older note: kept as it is, but only named here. */
const Embed = Node.create({
  name: 'embed',
  group: 'block',
  atom: true,
  addAttributes: () => ({ src: address, ...size }),
  parseHTML: () => [{ tag: 'iframe[src]', getAttrs: withAddress('src', PAGE) }],
  renderHTML: ({ HTMLAttributes }) => ['iframe', HTMLAttributes],
  addNodeView:
    () =>
    ({ node }) => {
      const dom = document.createElement('div')
      dom.className = 'embed'
      dom.textContent = String(node.attrs.src)
      return { dom }
    },
})

const script = (name: string, tag: string) =>
  Mark.create({
    name,
    parseHTML: () => [{ tag }],
    renderHTML: () => [tag, 0],
  })

/** What a note can hold. Whatever is not named here does not get into the page. */
export const extensions: AnyExtension[] = [
  StarterKit.configure({ link: false, heading: { levels: [1, 2, 3, 4, 5, 6] } }),
  BlockStyle,
  Link,
  Picture,
  Embed,
  script('subscript', 'sub'),
  script('superscript', 'sup'),
]
