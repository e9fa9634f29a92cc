/*
 * Builds the page of notes to be printed as one HTML string with its own style and content policy.
 * `generateExportHtml` walks the groups and their notes in the order given, has each note
 * rewritten by `contentOf`, and puts the title and totals in front. Titles, names and plain notes
 * are escaped, whereas notes with markup are parsed, stripped and written out again. The policy in
 * the head works independently of that stripping.
 */
import { t } from '@/i18n/i18n'
import type { Feed } from '@/types/record'
import { formatDateKey, toMillis } from '@/utils/days'
import { isTooDeep } from '@/utils/html-depth'
import { escapeHtml, formatAuthor } from '@/utils/text'
import { createPauses } from '@/utils/timing'
import { noteHtml } from '@/views/notes/note-content'
import type { ExportedWork, NoteGroup } from './notes'

/** What would run, load something, or change the page around the note; and pictures. */
const LEFT_OUT =
  'img, picture, video, audio, script, noscript, template, iframe, frame, frameset, object, embed, applet, link, meta, base, style, title, plaintext, xmp, noembed, noframes'

const SCRIPT = /^(javascript|vbscript):/i

/** Browsers read over these in an address. */
const isUnseen = (sign: string): boolean => sign <= ' '

/**
 * Tells which attributes are dropped: handlers by their name, the others by a value that starts
 * with a script scheme, whatever the attribute is called. Unseen signs are taken out before the
 * test, so `java`, a line break and `script:a()` are read as `javascript:a()`.
 */
const runs = (name: string, value: string): boolean =>
  /^on/i.test(name) || SCRIPT.test([...value.slice(0, 200)].filter((s) => !isUnseen(s)).join(''))

const withBreaks = (text: string): string => text.trim().replace(/\r\n|\r|\n/g, '<br>')

/** The note written anew: whatever its tags are, they close within it. */
async function contentOf({ content, contentJSON }: Feed): Promise<string> {
  // Escaping has to come before the breaks are put in; the other way round, `<br>` would be
  // printed as text.
  const plain = `<p>${withBreaks(escapeHtml(content))}</p>`
  const html = noteHtml(contentJSON).replace('containerstyle', 'style')
  // Decided before parsing, so markup nested too deeply doesn't reach the parser and the plain
  // text is printed instead.
  if (html === '' || isTooDeep(html)) return plain
  // Without any markup, its lines are the author's.
  if (!/<[a-z]/i.test(html)) return `<p>${withBreaks(html)}</p>`
  // Loaded only when a note with markup turns up; plain notes do without the parser.
  const { load } = await import('@/utils/parsers')
  const $ = load(html, { xml: { xmlMode: false, encodeEntities: 'utf8' } })
  // Removal takes the contents along, so the text of a script doesn't stay behind as words in the
  // note.
  $(LEFT_OUT).remove()
  // Comments and the like: browsers end some of them earlier, and then what they hide is part of the page.
  $.root()
    .find('*')
    .addBack()
    .contents()
    .filter((_, { type }) => type !== 'text' && type !== 'tag')
    .remove()
  // Browsers close some tags earlier than the parser. An end left over must not find the page's own.
  $('div, html, head, body').each((_, element) => {
    // Changing the name in the tree changes both tags on writing. The page's wrappers are `div`,
    // and afterwards no element of a note is. Blocks remain blocks, which is why the style has a
    // rule for empty sections.
    element.name = 'section'
  })
  $('*').each((_, element) => {
    // `Object.entries` makes a list of its own, so attributes can be removed while the loop runs.
    for (const [name, value] of Object.entries($(element).attr() ?? {})) {
      if (runs(name, value)) $(element).removeAttr(name)
    }
  })
  return $.html()
}

/**
 * Empty text gives an empty string instead of an empty element, so a work without a publisher
 * leaves no gap.
 */
const line = (name: string, text: string): string =>
  text && `<div class="${name}">${escapeHtml(text)}</div>`

const headerOf = ({ title, author, publisher }: ExportedWork): string =>
  `<div class="item-header"><div class="item-meta"><div class="item-title">${escapeHtml(title)}</div>${line('item-author', formatAuthor(author))}${line('item-publisher', publisher)}</div></div>`

async function entryOf(feed: Feed): Promise<string> {
  // The note's own date goes before the day it was created. Since the period is chosen by
  // creation, a printed date may lie outside it.
  const date = formatDateKey(toMillis(feed.feedTime) || toMillis(feed.createdAt))
  return `<div class="feed-entry"><div class="feed-meta"><span class="feed-date">${date}</span></div><div class="feed-content">${await contentOf(feed)}</div></div>`
}

const DIVIDER = '<hr class="feed-divider">'

/**
 * Inline styles in the notes survive the stripping, so `position: static !important` overrules
 * ordinary positioning there, which could lift text out of its entry. The `break-after` rules keep
 * a title or a date on the same sheet as what follows it.
 */
const STYLE = `
@page {
  size: A4; margin: 18mm 16mm;
  @bottom-center { content: counter(page) ' / ' counter(pages); color: #666; font: 9pt sans-serif; }
}
* { box-sizing: border-box; }
body {
  margin: 0; color: #222; background: #fff; overflow-wrap: anywhere;
  font: 11pt/1.7 -apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', Roboto, sans-serif;
}
.page-header { margin-bottom: 12mm; padding-bottom: 5mm; border-bottom: 1.5pt solid #222; }
h1.page-title { margin: 0 0 1mm; font-size: 22pt; line-height: 1.3; }
.page-facts { color: #666; font-size: 10pt; }
.item-section { margin-bottom: 12mm; }
.item-header, .feed-meta, .item-header + .feed-divider { break-inside: avoid; break-after: avoid; page-break-after: avoid; }
.item-title { font-size: 15pt; font-weight: 600; line-height: 1.4; }
.item-author, .item-publisher { color: #666; font-size: 10pt; line-height: 1.5; }
.feed-divider { height: 0; margin: 4mm 0; border: 0; border-top: 0.5pt solid #ccc; }
.feed-date { color: #666; font-size: 9.5pt; }
.feed-content * { position: static !important; }
.feed-content { orphans: 3; widows: 3; }
.feed-content p { margin: 0 0 2mm; }
.feed-content :is(h1, h2, h3, h4, h5, h6) { margin: 3mm 0 1mm; font-size: 12.5pt; line-height: 1.5; break-after: avoid; }
.feed-content blockquote { margin: 2mm 0; padding-left: 4mm; border-left: 2pt solid #ccc; color: #555; }
.feed-content :is(ul, ol) { margin: 0 0 2mm; padding-left: 7mm; }
.feed-content pre { white-space: pre-wrap; font-size: 10pt; }
.feed-content :is(figure, p, section):empty { display: none; }
.feed-content figure { margin: 2mm 0; }
.feed-content a { color: inherit; }
`

/** The policy lets nothing be loaded and nothing run, whatever a note holds. */
const POLICY = "default-src 'none'; style-src 'unsafe-inline'"

export async function generateExportHtml({
  groups,
  rangeLabel,
}: {
  groups: readonly NoteGroup[]
  rangeLabel: string
}): Promise<string> {
  const pause = createPauses()
  const sections: string[] = []
  let total = 0
  for (const { item, feeds } of groups) {
    const entries: string[] = []
    for (const feed of feeds) {
      entries.push(await entryOf(feed))
      await pause()
    }
    total += feeds.length
    // A work with three notes gets three dividers: one under its header and two between the notes.
    sections.push(
      `<div class="item-section">${headerOf(item)}${DIVIDER}<div class="feeds-list">${entries.join(DIVIDER)}</div></div>`,
    )
  }
  // The total is known only after the loop, so the header is put together last, although it stands
  // first on the page.
  const facts = [rangeLabel, t('export_feed_total', { total }), formatDateKey(Date.now())]
  const title = escapeHtml(t('person_feed'))
  return `<!doctype html>
<html>
<head>
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${POLICY}">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>${STYLE}</style>
</head>
<body>
<div class="page-header"><h1 class="page-title">${title}</h1><div class="page-facts">${escapeHtml(facts.join(' · '))}</div></div>
${sections.join('')}
</body>
</html>`
}
