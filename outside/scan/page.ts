/*
 * Builds a single web page of codes, printed pages and cinema tickets to hold a phone's camera to.
 * The drawings are made once, when the module loads, and kept in `THINGS`; `thingsToScan` gives
 * them ids and wraps them in HTML at each call. They travel inside the page as SVG data, and a
 * script in the browser turns them into PNGs and then uncovers the links for saving.
 */
import { isbnOf } from '../shelf.js'
import { type Answer, escapeText } from '../site.js'
import { REVIEWS, readerAddress, reviewAddress } from '../sites/weread.js'
import { books } from '../works/books.js'
import { BAR_CODE_WIDTH, barCode, qrCode } from './codes.js'
import { CHINESE, drawPage, ENGLISH } from './pages.js'
import { drawTicket, TICKETS } from './tickets.js'

/**
 * One drawing with the name shown above it, which also serves as its alternative text.
 */
interface Thing {
  name: string
  /** An SVG. */
  picture: string
}

/**
 * Drawn in units of the view box; `scale` only sets the pixels, and with them the size of the PNG,
 * as the script's canvas takes the natural size of the image. A bar code of 113 by 84 at 5 becomes
 * 565 by 420. The white ground is needed because the codes draw nothing but their dark modules.
 */
const card = (width: number, height: number, scale: number, content: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width * scale}" height="${height * scale}" viewBox="0 0 ${width} ${height}"><rect width="${width}" height="${height}" fill="#fff"/>${content}</svg>`

const bars = (digits: string): string => card(BAR_CODE_WIDTH, 84, 5, barCode(digits))
const square = (text: string): string => card(100, 100, 5, qrCode(text))

/** No book has it. */
const UNKNOWN_ISBN = '9787999999997'

/**
 * At least one book must remain: `novel` is read while the module loads, and without it the import
 * would throw.
 */
const readable = books.filter(({ only }) => !only)
const [novel] = readable

/**
 * The order matters, as ids are counted from it. Beside the advertisement, the bar code is 84 high
 * in a card of 100, so moving it down by 8 centres it, and the QR code starts where the bar code's
 * 113 modules end.
 */
const THINGS: { title: string; things: Thing[] }[] = [
  {
    title: 'Bar codes of books',
    things: [
      ...readable.slice(0, 6).map((book) => ({ name: book.title, picture: bars(isbnOf(book)) })),
      {
        name: `${novel.title}, beside an advertisement`,
        picture: card(
          BAR_CODE_WIDTH + 100,
          100,
          5,
          `<g transform="translate(0 8)">${barCode(isbnOf(novel))}</g><g transform="translate(${BAR_CODE_WIDTH})">${qrCode('https://shop.example/new-books')}</g>`,
        ),
      },
      { name: 'A book that nobody knows', picture: bars(UNKNOWN_ISBN) },
    ],
  },
  {
    title: 'WeRead codes',
    things: [
      ...readable
        .slice(3, 6)
        .map((book) => ({ name: book.title, picture: square(readerAddress(book)) })),
      ...REVIEWS.map((review) => ({
        name: `A review ${review.about}`,
        picture: square(reviewAddress(review)),
      })),
    ],
  },
  {
    title: 'Pages',
    things: [
      { name: 'A Chinese page', picture: drawPage(CHINESE, '　　') },
      { name: 'An English page', picture: drawPage(ENGLISH) },
    ],
  },
  {
    title: 'Cinema tickets',
    things: TICKETS.map((ticket) => ({ name: ticket.film, picture: drawTicket(ticket) })),
  },
]

/**
 * Pictures stop at 76% of the window's height, which leaves room in the same section for the
 * heading and the links.
 */
const STYLE = `
  body { margin: 0; color: #15192d; background: #e9e9ee; font: 16px/1.5 system-ui, sans-serif; }
  header, section { box-sizing: border-box; padding: 32px 16px; }
  header { max-width: 720px; margin: auto; }
  section {
    display: flex; flex-direction: column; align-items: center; justify-content: center; gap: 16px;
    min-height: 100vh; border-top: 1px solid #ccc;
  }
  h1, h2 { margin: 0 0 8px; }
  h2 { font-size: 18px; }
  nav a { display: inline-block; margin-right: 16px; line-height: 32px; }
  img { max-width: 100%; max-height: 76vh; }`

/** Makes a PNG of every drawing, with the fonts of whoever looks: no phone takes an SVG for a photo. */
const SCRIPT = `
  async function develop(image) {
    await image.decode()
    const canvas = document.createElement('canvas')
    canvas.width = image.naturalWidth
    canvas.height = image.naturalHeight
    canvas.getContext('2d').drawImage(image, 0, 0)
    image.src = canvas.toDataURL('image/png')
    const save = image.parentElement.querySelector('a[download]')
    save.href = image.src
    save.hidden = false
  }
  for (const image of document.images) develop(image)`

/**
 * The link for saving has to stay in the same section as its image, because the script looks for
 * it there; until the PNG is ready it has no address and is hidden. Base64 is taken from the UTF-8
 * bytes, so Chinese text in a drawing survives.
 */
const section = ({ name, picture }: Thing, id: string): string => `<section id="${id}">
<h2>${escapeText(name)}</h2>
<img alt="${escapeText(name)}" src="data:image/svg+xml;base64,${Buffer.from(picture).toString('base64')}">
<div><a download="${id}.png" hidden>Save picture</a> · <a href="#top">All things</a></div>
</section>`

/** Each thing fills a window by itself: a camera sees one code at a time. */
export function thingsToScan(): Answer {
  // Ids count from 1 by group and place: the second WeRead code is `thing-2-2`. They are given
  // once here, so that the links at the top and the sections below agree.
  const entries = THINGS.map(({ title, things }, i) => ({
    title,
    things: things.map((thing, j) => ({ ...thing, id: `thing-${i + 1}-${j + 1}` })),
  }))
  // Group titles go in as they are and must be valid HTML themselves; names come from elsewhere
  // and are escaped.
  const lists = entries.map(
    ({ title, things }) =>
      `<h2>${title}</h2><nav>${things.map(({ id, name }) => `<a href="#${id}">${escapeText(name)}</a>`).join('')}</nav>`,
  )
  const sections = entries.flatMap(({ things }) => things.map((thing) => section(thing, thing.id)))
  return {
    type: 'text/html; charset=utf-8',
    body: `<!doctype html>
<html lang="en">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Things to scan</title><style>${STYLE}</style></head>
<body>
<header id="top"><h1>Things to scan</h1>
<p>Hold the phone's camera to the screen, or save a picture and choose it in the scanner.</p>
${lists.join('\n')}</header>
${sections.join('\n')}
<script type="module">${SCRIPT}</script>
</body>
</html>`,
  }
}
