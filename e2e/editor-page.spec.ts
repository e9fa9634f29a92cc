/*
 * Drives the note editor's page in a real browser through `ask`, which hands a method name and its
 * arguments to the page and resolves with the answer. The path through the tests is mostly the
 * same: `setContent` or `insert` puts HTML in, the keyboard, the clipboard or an input method
 * changes it, and `getContent` gives back HTML and plain text to compare. Each test opens an
 * editor for itself, while the loops within a test keep one editor and replace its note with
 * `setContent`. Keys go to whatever has the focus, so `focus` or a click has to come before
 * typing.
 */
import type { Page } from '@playwright/test'
import { editableHtml } from '../src/pages/feed/editable-html.js'
import { ADDRESSES, noteWith } from '../src/views/notes/address-fixture.js'
import { readNote } from '../src/views/notes/note-blocks.js'
import { expect, test } from './app.js'
import { type Ask, openEditorPage } from './editor-page.js'
import { randomNotes, seen } from './random-notes.js'

interface Content {
  content: string
  plainContent: string
}

/** What the page makes of a note that comes from outside. */
async function shown(ask: Ask, html: string): Promise<string> {
  // This replaces whatever the editor held before, so one editor can serve a whole loop of notes.
  // The result is what the editor has understood and written out again, not the string that was
  // passed in.
  await ask('setContent', html)
  return (await ask<Content>('getContent')).content
}

test('what a note can hold comes back the same', async ({ page, server }) => {
  const ask = await openEditorPage(page, server)
  // These are compared as exact strings, so each must already be written the way the editor writes
  // HTML: the order of attributes, the space after a colon and `&amp;` all count. The double space
  // is there because HTML usually collapses such runs.
  const notes = [
    '<p>two  spaces</p><p></p><p>　　第二段 &lt;b&gt; &amp;amp;</p>',
    '<h1>a</h1><h2>b</h2><h3>c</h3><h4><strong>d</strong><em>e</em><u>f</u></h4>',
    '<p style="text-align: center;">a</p><h2 style="text-align: right;">b</h2>',
    '<p style="text-align: justify; margin-left: 48px;">a</p>',
    '<ul><li><p>a</p><ol><li><p>b</p></li></ol></li></ul><blockquote><p>c</p></blockquote>',
    '<img src="https://pictures.example/1.png" alt="12345678901234567890"><p>a</p><img src="https://pictures.example/2.png">',
    '<p><a href="https://example.com/?a=1&amp;b=2">a</a><s>b</s><br>c</p><pre><code>d\n  e</code></pre>',
    '<iframe src="https://videos.example/1" width="300"></iframe><iframe srcdoc="page"></iframe>',
  ]
  for (const note of notes) expect(await shown(ask, note)).toBe(note)
  // Here the output differs from the input: the picture is lifted out of its paragraph and put
  // behind it, and the address without a scheme gets `https:`.
  const old = '<p>a<img src="//pictures.example/1.png"></p>'
  expect(await shown(ask, old)).toBe('<p>a</p><img src="https://pictures.example/1.png">')
  // Text without block tags is read line by line, so the blank line becomes an empty paragraph.
  // Entities are still decoded. In the plain text, blocks are joined by two line breaks, which
  // gives four in a row around the empty paragraph.
  await ask('setContent', 'one\n2 &lt; 3\n\nfour')
  expect(await ask('getContent')).toEqual({
    content: '<p>one</p><p>2 &lt; 3</p><p></p><p>four</p>',
    plainContent: 'one\n\n2 < 3\n\n\n\nfour',
  })
})

test('what readers see of an old note stays when a letter is changed', async ({ page, server }) => {
  const ask = await openEditorPage(page, server)
  for (const note of randomNotes(80)) {
    // The first paragraph gives the cursor a known place: the typed `y` lands before the `x`.
    // Further down, `replace` with a string changes the first match only, so it makes `yx` here
    // and leaves any x in the random note alone.
    const contentJSON = `<p>x</p>${note}`
    await ask('setContent', await editableHtml(contentJSON))
    await ask('focus')
    await page.keyboard.type('y')
    const { content } = await ask<Content>('getContent')
    // The expected side does not pass through the editor: the source is changed as a string and
    // read by `readNote`. The other side has gone through `editableHtml`, the editor and
    // `getContent`. Their markup may differ as long as `seen` gives the same for both. A failure
    // names the random note, as it is the message of the `expect`.
    const expected = seen(await readNote(contentJSON.replace('x', 'yx')))
    expect(seen(await readNote(content)), contentJSON).toEqual(expected)
  }
})

/**
 * Every entry must contain the text `safe`, because the test clicks on it and looks for it in the
 * plain text; in `addresses` it is spread over three links as sa, f and e. Snippets that try to
 * run code set a global `hit`, which the test can look for afterwards.
 */
const ATTACKS = {
  script: '<script>hit = 1</script><p>safe</p>',
  handlers:
    '<img src="x" onerror="hit = 1"><svg onload="hit = 1"></svg><p onclick="hit = 1">safe</p>',
  addresses:
    '<p><a href="javascript:hit = 1">sa</a><a href=" java\nscript:hit = 1">f</a><a href="data:text/html,x">e</a></p>',
  frames: '<iframe src="javascript:parent.hit = 1"></iframe><object data="x"></object><p>safe</p>',
  styles:
    '<style>* { display: none }</style><p style="position: fixed; inset: 0; z-index: 9">safe</p>',
  page: '<base href="https://evil.example/"><meta http-equiv="refresh" content="0;url=https://evil.example/"><p>safe</p>',
  broken: '</div></p></body></html><div><blockquote></div><!-- <p>--><![CDATA[ ]]><p>safe',
  mixed:
    '<math><mtext><table><mglyph><style><img src="x" onerror="hit = 1"></style></table></math><p>safe</p>',
}

// One test for each entry means one newly loaded page for each, so a `hit` left by one snippet
// cannot be blamed on the next.
for (const [name, html] of Object.entries(ATTACKS)) {
  test(`a note cannot harm the page: ${name}`, async ({ page, server }) => {
    const ask = await openEditorPage(page, server)
    const address = page.url()
    const { content, plainContent } = await (async () => {
      // A note can enter by either method, so both are given the same HTML, and the checks below
      // cover what the two have left together.
      await ask('setContent', html)
      await ask('insert', html)
      return ask<Content>('getContent')
    })()
    // The click is a check of its own: Playwright waits until the element is visible and not
    // covered, so it would time out if the note's styles hid the page or spread a paragraph over
    // it. It would also set off a click handler that had survived, which is why `hit` is read
    // after it. `first()` is needed as the text is in the note twice.
    await page.getByText('safe').first().click()
    expect(plainContent).toContain('safe')
    expect(content).not.toMatch(/script|on\w+=|position|srcdoc|data:|evil|<style|<svg/i)
    expect(await page.evaluate(() => 'hit' in window)).toBe(false)
    expect(page.url()).toBe(address)
  })
}

test('the editor takes the addresses that readers are shown, and no others', async ({
  page,
  server,
}) => {
  const ask = await openEditorPage(page, server)
  for (const [written, uses] of ADDRESSES) {
    const html = await shown(ask, noteWith(written))
    // The browser parses the result, so entities within an address are decoded before the
    // comparison. An attribute that is missing becomes `undefined`, which `toEqual` treats like an
    // absent key; a use that the editor refused therefore matches one that `uses` does not
    // mention.
    const kept = await page.evaluate((text) => {
      const { body } = new DOMParser().parseFromString(text, 'text/html')
      return {
        link: body.querySelector('a')?.getAttribute('href') ?? undefined,
        page: body.querySelector('iframe')?.getAttribute('src') ?? undefined,
        picture: body.querySelector('img')?.getAttribute('src') ?? undefined,
      }
    }, html)
    expect(kept, written).toEqual(uses)
  }
})

test('a page within a note is kept, and not opened', async ({ page, server }) => {
  const ask = await openEditorPage(page, server)
  const note = '<iframe srcdoc="<script>parent.hit = 1</script>"></iframe><p>safe</p>'
  await ask('setContent', note)
  await ask('insert', note)
  const { content } = await ask<Content>('getContent')
  // One comes from `setContent` and one from `insert`.
  expect(content.match(/srcdoc=/g)).toHaveLength(2)
  // The main frame is counted as well, so a length of one means that neither iframe of the note
  // has become a live frame in the editor.
  expect(page.frames()).toHaveLength(1)
  expect(await page.evaluate(() => 'hit' in window)).toBe(false)
})

test('a note of thousands of nested tags still opens', async ({ page, server }) => {
  const ask = await openEditorPage(page, server)
  // Four tags repeated 3000 times open 12000 elements and close none of them. What must survive is
  // the text at the bottom, not the nesting.
  await ask('setContent', `${'<blockquote><b><ul><li>'.repeat(3000)}deep`)
  const { plainContent } = await ask<Content>('getContent')
  expect(plainContent).toContain('deep')
  // The indents of forty quotes must leave room to read. If the text had no box at all, the width
  // would be undefined and the check would fail too.
  await ask('setContent', `${'<blockquote>'.repeat(40)}deep`)
  expect((await page.getByText('deep').boundingBox())?.width).toBeGreaterThan(100)
})

/** Puts something into the note as if it came from another program. */
const paste = (page: Page, type: string, text: string) =>
  page.getByTestId('note-text').evaluate(
    (field, [name, value]) => {
      // The browser inserts nothing by itself for a paste event made by a script, so what appears
      // in the note is the work of the editor's own handler. The event does not bubble, so a plain
      // listener on a parent element would miss it.
      const clipboardData = new DataTransfer()
      clipboardData.setData(name, value)
      field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
    },
    [type, text] as const,
  )

/** Takes away what web views have learnt since 2018. */
function growOld(): void {
  // The list has to stand inside the function, because `addInitScript` sends the function's source
  // to the page, where nothing from this module exists. Instance methods are taken from the
  // prototypes, static ones from the constructors.
  const learnt: [object, string][] = [
    [Array.prototype, 'at findLast findLastIndex flat flatMap toReversed toSorted toSpliced with'],
    [String.prototype, 'at matchAll replaceAll trimStart trimEnd isWellFormed toWellFormed'],
    [Object, 'fromEntries groupBy hasOwn'],
    [Promise, 'allSettled any try withResolvers'],
    [Element.prototype, 'ariaLabel checkVisibility getHTML moveBefore replaceChildren'],
    [Intl, 'Segmenter'],
    [window, 'queueMicrotask structuredClone'],
  ]
  for (const [home, names] of learnt) {
    // A name that this browser does not know counts as deleted and raises no error, so the lists
    // may run ahead of the browser.
    for (const name of names.split(' ')) Reflect.deleteProperty(home, name)
  }
}

test('notes are written in web views that are years old, too', async ({ page, server }) => {
  // This must come before the editor is opened: init scripts run in a new document ahead of its
  // own scripts, so the editor's code finds the methods gone from its first line on. The listener
  // for errors is early for the same reason, to catch those of loading.
  await page.addInitScript(growOld)
  const errors: Error[] = []
  page.on('pageerror', (error) => errors.push(error))
  const ask = await openEditorPage(page, server)
  await ask('dress', { dark: true, language: 'en', hint: 'Write' })
  await ask('setContent', 'one\ntwo')
  await ask('focus')
  await page.keyboard.type('a')
  await ask('block', 'List', 'bulletList')
  await ask('insert', '<blockquote>\n <p>b</p></blockquote>')
  // What follows within half a second is undone together with it.
  await page.waitForTimeout(600)
  await paste(page, 'text/html', '<table><tr><td>c</table>')
  await ask('transaction', 'undo')
  // Typing made `aone` of the first line, and the button put it into a list. The quote, inserted
  // at the cursor behind the `a`, split it into `a` and `one` within the same item. The pasted `c`
  // is gone, while everything before the pause has stayed.
  expect((await ask<Content>('getContent')).content).toBe(
    '<ul><li><p>a</p><blockquote><p>b</p></blockquote><p>one</p></li></ul><p>two</p>',
  )
  expect(errors).toEqual([])
})

/** Writes as an input method does: the letters, then the characters that were chosen for them. */
async function compose(page: Page, steps: readonly string[], chosen: string): Promise<void> {
  const browser = await page.context().newCDPSession(page)
  // Each step hands over the whole text composed so far, with the cursor at its end, and not just
  // the letters that are new. `insertText` then puts the chosen characters in its place.
  for (const text of steps) {
    await browser.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    })
  }
  await browser.send('Input.insertText', { text: chosen })
  // Nobody goes on within the moment in which the editor takes in what was composed.
  await page.waitForTimeout(100)
}

test('a Chinese input method writes each character once, everywhere in a note', async ({
  page,
  server,
}) => {
  const ask = await openEditorPage(page, server)
  await ask('focus')
  await compose(page, ['n', 'ni', 'ni h', 'ni hao'], '你好')
  await compose(page, ['s', 'shi', 'shi jie'], '世界')
  // Nothing is selected, so this sets the style for what is written next: `再见` comes out bold,
  // `你好世界` before it does not.
  await ask('inline', 'Font', 'bold')
  await compose(page, ['z', 'zai', 'zai jian'], '再见')
  await page.keyboard.press('Enter')
  await ask('block', 'List', 'bulletList')
  await compose(page, ['y', 'yi'], '一')
  await page.keyboard.press('Enter')
  await compose(page, ['e', 'er'], '二')
  // The cursor now stands before `二`, so the last composition has text behind it and must give
  // `十二`.
  await page.keyboard.press('ArrowLeft')
  await compose(page, ['sh', 'shi'], '十')
  expect((await ask<Content>('getContent')).content).toBe(
    '<p>你好世界<strong>再见</strong></p><ul><li><p>一</p></li><li><p>十二</p></li></ul>',
  )
})

test('pictures and quotes are put behind the cursor, and undo leads back to what was opened', async ({
  page,
  server,
}) => {
  const ask = await openEditorPage(page, server)
  await ask('setContent', '<p>one</p><p>two</p>')
  await ask('focus')
  await page.getByText('one').click()
  // Home and Shift+End select the whole of `one`. The insert must nevertheless leave it in place,
  // put the pictures behind its paragraph and move the cursor on to the start of `two`, where `new
  // ` is then typed.
  await page.keyboard.press('Home')
  await page.keyboard.press('Shift+End')
  await ask('insert', '<img src="https://a.example/1.png"><img src="https://a.example/2.png">')
  await page.keyboard.type('new ')
  expect((await ask<Content>('getContent')).content).toBe(
    '<p>one</p><img src="https://a.example/1.png"><img src="https://a.example/2.png"><p>new two</p>',
  )
  // Two things were done to the note, the insert and the typing, yet undo is asked for five times.
  // The surplus must stop at the note as it was opened; if `setContent` could be undone, the note
  // would be lost here.
  for (let step = 0; step < 5; step++) await ask('transaction', 'undo')
  expect((await ask<Content>('getContent')).content).toBe('<p>one</p><p>two</p>')
})

/** A note of which all is selected, a button, and what it makes of the note. */
const PRESSED = [
  ['<h2>a</h2><p>b</p>', ['List', 'bulletList'], '<ul><li><h2>a</h2></li><li><p>b</p></li></ul>'],
  ['<pre><code>a</code></pre><p>b</p>', ['Heading', 1], '<h1>a</h1><h1>b</h1>'],
  [
    '<p>a</p><ul><li><p>b</p></li><li><p>c</p></li></ul><p>d</p>',
    ['List', 'orderedList'],
    '<ol><li><p>a</p></li><li><p>b</p></li><li><p>c</p></li><li><p>d</p></li></ol>',
  ],
  ['<ul><li><p>a</p></li></ul><p>b</p>', ['Heading', 3], '<ul><li><h3>a</h3></li></ul><h3>b</h3>'],
  ['<ul><li><h3>a</h3></li></ul><h3>b</h3>', ['Heading', 3], '<ul><li><p>a</p></li></ul><p>b</p>'],
] as const

test('the buttons for lists and titles work wherever they can be pressed', async ({
  page,
  server,
}) => {
  const ask = await openEditorPage(page, server)
  // The last two rows are each other's reverse: pressing the title button turns mixed blocks into
  // titles, and pressing it when all are titles already turns them back into paragraphs. In the
  // third row a list in the middle joins its neighbours in one new list.
  for (const [note, button, expected] of PRESSED) {
    await ask('setContent', note)
    await ask('focus')
    await page.keyboard.press('Control+a')
    expect(await ask('canToggle', ...button), note).toBe(true)
    // Asking whether a button can be pressed must not press it, so the note has to be unchanged at
    // this point.
    expect((await ask<Content>('getContent')).content).toBe(note)
    await ask('block', ...button)
    expect((await ask<Content>('getContent')).content).toBe(expected)
  }
  await ask('setContent', '<p>a</p>')
  expect(await ask('canToggle', 'Indent', 'outdent')).toBe(false)
})

test('a narrow picture stands where its readers see it', async ({ page, server }) => {
  const ask = await openEditorPage(page, server)
  // The tag is left open so that it can be used twice, once closed as it is and once with a style
  // added.
  const picture = '<img src="https://pictures.example/1.png" width="100"'
  await ask('setContent', `<p>a</p>${picture}>${picture} style="margin: 0 auto">`)
  const text = await page.locator('p').first().boundingBox()
  const [left, middle] = await page
    .locator('img[width]')
    .evaluateAll((pictures) => pictures.map((one) => one.getBoundingClientRect().x))
  expect(left).toBe(text?.x)
  // A centred picture has half of the free width on its left: in a paragraph 340 pixels wide, it
  // starts (340 - 100) / 2 = 120 pixels from the paragraph's edge.
  expect(middle).toBe((text?.x ?? 0) + ((text?.width ?? 0) - 100) / 2)
})

/** As text processors and browsers write it, and what it means. */
const PASTED = {
  'a list of a word processor': [
    `<p class=MsoNormal>a<o:p></o:p></p>
     <p style='mso-list:l0 level1 lfo1'><span style='mso-list:Ignore'>·<span>&nbsp; </span></span>b</p>
     <p style='mso-list:l0 level1 lfo1'><span style='mso-list:Ignore'>·<span>&nbsp; </span></span>c</p>
     <p style='mso-list:l1 level1 lfo2'><span style='mso-list:Ignore'>1.<span>&nbsp; </span></span>d</p>`,
    '<p>a</p><ul><li><p>b</p></li><li><p>c</p></li></ul><ol><li><p>d</p></li></ol>',
  ],
  'a table': [
    '<table><tr><th>a</th><th>b</th></tr><tr><td><p>1</p></td><td><b>2</b></td></tr></table>',
    '<p>a\u2003b</p><p>1\u2003<strong>2</strong></p>',
  ],
  'a free line': [
    '<b style="font-weight:normal"><p>a</p><br><p>b<br></p></b>',
    '<p>a</p><p></p><p>b</p>',
  ],
}

test('what is pasted keeps its lines, lists and rows', async ({ page, server }) => {
  const ask = await openEditorPage(page, server)
  await paste(page, 'text/plain', 'one\r\n\r\n  two')
  expect((await ask<Content>('getContent')).content).toBe('<p>one</p><p></p><p>  two</p>')
  for (const [name, [html, expected]] of Object.entries(PASTED)) {
    // Without this, the paste would be added to what the round before has left.
    await ask('setContent', '')
    await paste(page, 'text/html', html ?? '')
    expect((await ask<Content>('getContent')).content, name).toBe(expected)
  }
})
