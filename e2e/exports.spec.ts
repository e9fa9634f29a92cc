/*
 * Checks the three ways in which a record leaves the app: as a table, as printed notes and as a
 * calendar address. `openHub` stores a small record on the server before signing in, so that the
 * app finds it there, and ends on the import setting. Its titles and notes are full of characters
 * that mean something to spreadsheets, HTML or templates, and the tests expect them to come out as
 * plain text.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, openSetting, type Server, test } from './app.js'

const OUTSIDE = 'https://elsewhere.example'

const HOSTILE = `<p>读到一半😀</p><img src="${OUTSIDE}/a.png"><script>document.title = 'ran'</script>
<p style="background: url(${OUTSIDE}/b.png)" onclick="alert()"><a href="java&#115;cript:alert()">链接</a></p>
<ul><li>一<div><li>二</li></div></li></ul></div></div><iframe src="${OUTSIDE}"></iframe>`

/** The hub of a user with two works and a few notes. */
async function openHub(app: Page, server: Server, email: string): Promise<string> {
  const grant = await enter(server, email)
  // The date is fixed, as are the others in the works, so the exported days can be compared
  // exactly; noon keeps them away from the change of day.
  const work = { id: rowId(grant, 'w'), type: 1, created_at: Date.parse('2024-03-01T12:00') }
  const note = { user_item_id: work.id, created_at: Date.now() - 60_000 }
  await addRecord(server, grant, {
    user_items: [
      {
        ...work,
        title: '=HYPERLINK("https://elsewhere.example", "开")',
        desc: '第一行\r\n第二行, "引用"\n第三行',
        thumb: 45,
        etime: Date.parse('2024-05-01T12:00'),
      },
      { ...work, id: rowId(grant, 'w2'), title: '<b>5 & 6</b>' },
    ],
    feeds: [
      { ...note, id: rowId(grant, 'n1'), content_json: JSON.stringify(HOSTILE) },
      { ...note, id: rowId(grant, 'n2'), content: '$& {totalCount}\n第二行' },
      { ...note, id: rowId(grant, 'n3'), user_item_id: rowId(grant, 'w2'), content: '另一条' },
      { ...note, id: rowId(grant, 'n4'), user_item_id: 'gone', content: '太旧', created_at: 1 },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await openSetting(app, 'import')
  return grant.properties.username
}

/** As a spreadsheet reads it. */
const cellsOf = (line = ''): string[] =>
  [...line.matchAll(/(?:^|,)(?:"((?:[^"]|"")*)"|([^,]*))/g)].map(
    ([, quoted, plain = '']) => quoted?.replaceAll('""', '"') ?? plain,
  )

// Dates, ratings and texts are read back by column name. The stored rating of 45 must appear as
// 4.5, and two notes belong to the first work, so its count is 2.
test('the record is taken away as a table', async ({ app, server }) => {
  await openHub(app, server, 'csv')
  const downloading = app.waitForEvent('download')
  await app.getByTestId('export-csv').click()
  const download = await downloading
  expect(download.suggestedFilename()).toMatch(/^Nomra记录_\d{4}-\d\d-\d\d\.csv$/)
  const bytes = readFileSync(await download.path())
  // FF FE is the byte order mark of little-endian UTF-16. It is cut off before decoding, as it
  // would otherwise stick to the name of the first column.
  expect([...bytes.subarray(0, 2)]).toEqual([0xff, 0xfe])
  // Splitting at line breaks works because no cell may contain one: the breaks in the description
  // have to arrive as spaces.
  const [header, ...lines] = bytes.subarray(2).toString('utf16le').split('\n')
  const columns = cellsOf(header)
  expect(columns).toHaveLength(24)
  const works = lines.map((line) => {
    const cells = cellsOf(line)
    expect(cells).toHaveLength(24)
    return Object.fromEntries(columns.map((name, i) => [name, cells[i]]))
  })
  expect(works.map((work) => work.标题).sort()).toEqual([
    '<b>5 & 6</b>',
    `=HYPERLINK("https://elsewhere.example", "开")`,
  ])
  expect(works.find((work) => work.标题?.startsWith('='))).toMatchObject({
    评分: '4.5',
    结束时间: '2024-05-01',
    简介: '第一行 第二行, "引用" 第三行',
    感想条数: '2',
  })
  await expect(app.getByTestId('export-csv')).toContainText('上次导出:')
})

test('notes are printed, and the page loads and runs nothing', async ({ app, server }) => {
  await openHub(app, server, 'pdf')
  await app.getByTestId('export-notes').click()
  await app.getByTestId('action-sheet-option-0').click()
  const frame = app.locator('#printed-page')
  await expect(frame).toBeAttached()
  const html = (await frame.getAttribute('srcdoc')) ?? ''

  // The printed HTML is loaded into a page of its own, so that its requests are not mixed with
  // those of the app.
  const paper = await app.context().newPage()
  // What the page's own policy holds back never leaves the browser.
  const asked: string[] = []
  paper.on('requestfinished', (request) => asked.push(request.url()))
  // A request that failed for another reason still tried to leave, so it is counted like a
  // finished one.
  paper.on('requestfailed', (request) => {
    if (request.failure()?.errorText !== 'csp') asked.push(request.url())
  })
  await paper.setContent(html)
  const sections = paper.locator('body > .item-section')
  // There are two works and thus two sections; the note whose work is `gone` gets none.
  await expect(sections).toHaveCount(2)
  await expect(sections.first().locator('.item-title')).toContainText('=HYPERLINK')
  await expect(sections.first().locator('.feeds-list > .feed-entry')).toHaveCount(2)
  // In a replacement string `$&` stands for the matched text, and the braces look like a
  // placeholder. Both must be printed as they were written.
  await expect(sections.first()).toContainText('$& {totalCount}')
  await expect(sections.last().locator('.item-title')).toHaveText('<b>5 & 6</b>')
  await expect(sections.last()).toContainText('另一条')
  await expect(paper.locator('img, script, iframe, [onclick], [href^=java]')).toHaveCount(0)
  expect((await paper.pdf({ preferCSSPageSize: true })).length).toBeGreaterThan(1000)
  expect(asked).toEqual([])
  await paper.close()
})

test('the calendar address answers', async ({ app, server }) => {
  await openHub(app, server, 'calendar')
  const address = await app.getByTestId('export-calendar-url').innerText()
  const answer = await app.request.get(address)
  expect(answer.headers()['content-type']).toContain('text/calendar')
  // This is the day on which the first work was finished.
  expect(await answer.text()).toContain('DTSTART;VALUE=DATE:20240501')
})
